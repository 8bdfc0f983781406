namespace Willowgate.PracticeServer;

/// <summary>An entity that the client sees as a monster.</summary>
abstract class MonsterEntity(Population world, int map, Cell at, MonsterPropertyDef row) : Entity(world, map, at)
{
    readonly gs2c_monster_move_info _move = new() { pos_infos = new() };

    public MonsterPropertyDef Row => row;

    public override IMessage Appearance()
    {
        var look = new gs2c_look_info_monster
        {
            id = Id, monster_data_id = row.m_id, hp = Health, hpmax = MaxHealth, move_speed = Speed, x = Ground.Wire(At.X),
            y = Ground.Wire(At.Z),
        };
        look.charstate = (int)Conditions;
        look.posinfos.AddRange(Path(Next));
        return look;
    }

    protected override IMessage Step(Cell from, Cell to, double begins, double ends)
    {
        (_move.id, _move.pos_x, _move.pos_y) = (Id, Ground.Wire(from.X), Ground.Wire(from.Z));
        (_move.pos_infos.x, _move.pos_infos.y) = (Ground.Wire(to.X), Ground.Wire(to.Z));
        return _move;
    }
}
