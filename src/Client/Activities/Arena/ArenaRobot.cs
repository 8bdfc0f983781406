namespace Willowgate;

/// <summary>On a player in the arena. If the server has named him as the mirror, it carries out what `MirrorTactics` decides, and reports
/// it. A cast shows when the server repeats it.</summary>
public sealed class ArenaRobot : Component
{
    const int WireScale = 100_000, LookAheadMilliseconds = 500;

    PlayerBase Player = null!;
    MirrorTactics? _tactics;

    static int MapId => GameGlobalData.instance.mapData.m_mapID;

    bool IsBusy => Player.mIsParalysis || Player.mIsFrozon || IsOrWillBe(CharacterStateType.SKILL_STATE)
        || IsOrWillBe(CharacterStateType.PUSH_MOVE_STATE);

    public void InitFightData()
    {
        Player = Owner.Get<PlayerBase>()!;
        Owner.Angles = new(0, 180, 0);
        var fight = UArenaData.instance;
        _tactics = fight.MirrorId != Player.m_info.m_ID ? null
            : new([.. fight.RobotSkill.Distinct().Select(static id => SkillDefManager.GetDataByID(id)).OfType<SkillDef>()]);
    }

    protected override void OnFrame()
    {
        if (_tactics is null || !Helpers.playerData.IsDuelOn || IHeroUnit.Current.Unit is not { } hero)
            return;
        var own = CellOf(Player);
        if (UArenaData.instance.MirrorId != Player.m_info.m_ID || IHeroUnit.Current.IsInDeadState || Player.m_info.m_HP <= 0)
        {
            if (_tactics.IsRunning)
                StopAt(own);
            _tactics = null;
            return;
        }
        if (IsBusy)
            return;
        var target = CellOf(hero);
        var (action, skill) = _tactics.Decide(Clock.Time, own, target, Player.m_info.m_MP);
        if (action == MirrorAction.Move)
            RunTo(own, target);
        else if (action == MirrorAction.Stop)
        {
            StopAt(own);
            SendStopMoveMsg(own);
        }
        else if (skill is not null)
            SendUseSkillMsg(skill, hero.m_info.m_ID);
    }

    bool IsOrWillBe(CharacterStateType state) => Player.m_machine.Is(state) || Player.m_machine.IsRequested(state);

    static Cell CellOf(CharacterBase unit) =>
        new((int)MathF.Round(unit.Owner.Position.X / Define.MapGridX), (int)MathF.Round(unit.Owner.Position.Z / Define.MapGridZ));

    static Vector3 VectorOf(Cell cell) => new(cell.X, 0, cell.Z);

    void StopAt(Cell cell) => Player.Stop(VectorOf(cell), VectorOf(cell), WinMain.C_LocalTimeMs, WinMain.C_LocalTimeMs, -1);

    void RunTo(Cell own, Cell target)
    {
        Vector3 from = VectorOf(own), to = VectorOf(target);
        float seconds =
            Vector3.Distance(CharacterMovePath.World(from), CharacterMovePath.World(to)) / Math.Max(Player.m_info.m_speed, 0.01f);
        long now = WinMain.C_LocalTimeMs;
        (Player.m_info.m_pos, Player.m_info.m_next_pos, Player.move_state) = (from, to, MoveOrWalkState.Run);
        Player.Move(from, to, now, now + (long)(seconds * 1000), MoveOrWalkState.Run);

        // Where a second of running in that direction leads.
        var ahead = (from + (to - from) / seconds) * WireScale;
        GatewayClient.Inst.Send(new c2gs_mirror_move
        {
            map_data_id = MapId, pos_x = target.X * WireScale, pos_y = target.Z * WireScale, time = now, mirror_id = Player.m_info.m_ID,
            pos_infos = new() { x = (int)ahead.X, y = (int)ahead.Z, time = now + LookAheadMilliseconds },
        });
    }

    void SendStopMoveMsg(Cell cell) => GatewayClient.Inst.Send(new c2gs_mirror_stop_move
    {
        map_data_id = MapId, pos_x = cell.X * WireScale, pos_y = cell.Z * WireScale, time = WinMain.C_LocalTimeMs,
        mirror_id = Player.m_info.m_ID,
    });

    void SendUseSkillMsg(SkillDef skill, long target) => GatewayClient.Inst.Send(new c2gs_mirror_use_skill
    {
        skill_id = skill.m_id, targetid = target, time = WinMain.DelayServerTime, mirror_id = Player.m_info.m_ID,
    });
}
