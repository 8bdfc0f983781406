namespace Willowgate.PracticeServer;

/// <summary>An entity that the client sees as another player.</summary>
abstract class PlayerEntity(Population world, int map, Cell at) : Entity(world, map, at)
{
    readonly gs2c_player_move _move = new() { pos_infos = new() };

    public gs2c_look_info_player Record { get; } = new() { leaguename = "", level = 1, hpmax = 100, mp = 50, mpmax = 50 };

    /// <summary>1 walks, at half the speed; 2 runs.</summary>
    protected int Gait { get; set; } = 2;

    public override IMessage Appearance()
    {
        (Record.id, Record.hp, Record.move_speed) = (Id, Health, Speed);
        (Record.x, Record.y) = (Ground.Wire(At.X), Ground.Wire(At.Z));
        Record.posinfos.Clear();
        Record.posinfos.AddRange(Path(Next));
        return Record;
    }

    protected override IMessage? Step(Cell from, Cell to, double begins, double ends)
    {
        (_move.player_id, _move.state) = (Id, Gait);
        (_move.pos_x, _move.pos_y, _move.time) = (Ground.Wire(from.X), Ground.Wire(from.Z), World.Timestamp(begins));
        (_move.pos_infos.x, _move.pos_infos.y, _move.pos_infos.time) = (Ground.Wire(to.X), Ground.Wire(to.Z), World.Timestamp(ends));
        return _move;
    }

    protected IEnumerable<double> Go(Cell to, int gait)
    {
        Gait = gait;
        return Walk(to, gait == 1 ? 0.5 : 1);
    }

    protected void SyncProperty(Property_Type property, long value) =>
        World.Broadcast(this, new gs2c_player_single_property_sync { player_id = Id, type = (int)property, value = value });
}
