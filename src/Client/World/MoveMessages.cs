namespace Willowgate;

/// <summary>Movement messages of the units in sight. In a crowd some arrive a thousand times a second.</summary>
static class MoveMessages
{
    static MessageCharacterController? Find(long id) => CharacterManager.instance.GetCharacter(id) as MessageCharacterController;

    static Vector3 Cell(int x, int y, int z) => Vector3SCChange.S2C(x, y, z);

    /// <summary>The cells of a monster's move have a height one above that of other units' cells. The cell of its stop has not.</summary>
    static Vector3 Above(Vector3 cell) => cell + Vector3.UnitY;

    /// <summary>A move without a destination arrives with an empty one, which would send the unit to the corner of the map.</summary>
    static bool IsMissing(int x, int y) => x == 0 && y == 0;

    [MessageHandler(Reuse = true)]
    static void ProcessergS2c_player_move(gs2c_player_move message)
    {
        if (message.player_id == IHeroUnit.Current.Id)
        {
            WinMain.NoteMoveEcho(message.accept_time, message.send_time);
            return;
        }
        if (IMapRules.Current.Type == Map_Type.FightLand || IsMissing(message.pos_infos.x, message.pos_infos.y)
            || Find(message.player_id) is not { } unit)
            return;
        Vector3 from = Cell(message.pos_x, message.pos_y, message.pos_z),
            to = Cell(message.pos_infos.x, message.pos_infos.y, message.pos_infos.z);
        unit.move_state = (MoveOrWalkState)message.state;
        (unit.m_info.m_pos, unit.m_info.m_next_pos) = (from, to);
        unit.Move(from, to, message.time, message.pos_infos.time, unit.move_state);
    }

    /// <summary>Petrified and frozen monsters do not move.</summary>
    [MessageHandler(Reuse = true)]
    static void Processergs2c_monster_move_info(gs2c_monster_move_info message)
    {
        if (IsMissing(message.pos_infos.x, message.pos_infos.y)
            || Find(message.id) is not MonsterBase { mIsParalysis: false, mIsFrozon: false } unit)
            return;
        Vector3 from = Above(Cell(message.pos_x, message.pos_y, message.pos_z)),
            to = Above(Cell(message.pos_infos.x, message.pos_infos.y, message.pos_infos.z));
        (unit.m_info.m_pos, unit.m_info.m_next_pos) = (from, to);
        unit.Move(from, to, 0, 0, MoveOrWalkState.Run);
    }

    [MessageHandler(Reuse = true)]
    static void Processergs2c_monster_sync_pos(gs2c_monster_sync_pos message)
    {
        if (Find(message.id) is { } unit)
            unit.Move(unit.m_info.m_pos, Above(Cell(message.pos_x, message.pos_y, message.pos_z)), 0, 0, MoveOrWalkState.Run);
    }

    [MessageHandler(Reuse = true)]
    static void Processergs2c_monster_stop_move(gs2c_monster_stop_move message) =>
        Stop(message.id, Cell(message.pos_x, message.pos_y, message.pos_z));

    [MessageHandler(Reuse = true)]
    static void Processergs2c_pet_move_info(gs2c_pet_move_info message)
    {
        var to = message.pos_infos;
        if (!IsMissing(to.x, to.y))
            Find(message.id)?.Move(Cell(message.pos_x, message.pos_y, message.pos_z), Cell(to.x, to.y, to.z), 0, 0, MoveOrWalkState.Run);
    }

    [MessageHandler(Reuse = true)]
    static void Processergs2c_pet_stop_move(gs2c_pet_stop_move message) =>
        Stop(message.id, Cell(message.pos_x, message.pos_y, message.pos_z));

    static void Stop(long id, Vector3 cell) => Find(id)?.Stop(cell, cell, 0, 0, 0);

    [MessageHandler]
    static void Processergs2c_teleport(gs2c_teleport message)
    {
        const int Arrives = 4032;
        if (CharacterManager.instance.GetCharacter(message.id) is not { } unit)
            return;
        unit.Teleport(Cell(message.pos_x, message.pos_y, message.pos_z));
        CharacterManager.instance.RaiseTeleported(unit);
        if (unit != IHeroUnit.Current.Unit)
            return;
        MonsterManager.instance.MonsterDoNotWalkClear2();
        IUnitEffects.Current.On(unit.Owner, "chuansong_buff", EffectPlace.Plain, once: true);
        IUnitEffects.Current.PlaySound(Arrives, unit.Owner);
    }

    [MessageHandler]
    static void ProcessergS2c_player_action(gs2c_player_action_play message) =>
        EventDeleManager.instance.gs2CPlayerActionPlayEvent?.Invoke(message);
}
