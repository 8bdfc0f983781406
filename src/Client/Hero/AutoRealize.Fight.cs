namespace Willowgate;

/// The switch of auto-fight. What the hero does while it is on is decided by `AutoSteps`.
public sealed partial class AutoRealize
{
    /// The search range for enemies, in cells.
    const float SearchRange = 20, ShortSearchRange = 15;

    /// So far from `HuntingGround` auto-fight seeks and roams.
    internal const int HuntingCells = 20;

    bool _stopsAfterCast;

    /// Auto-fight was switched on or off.
    public event Action<bool>? AutoFightChanged;

    /// Walking to loot is part of auto-fight.
    public bool AutoPickup => AutoFightState;

    /// Set while a task wants monsters of this species: auto-fight seeks only those, however far.
    public int? TaskSpecies { get; set; }

    /// Where a task or the map has sent him to fight, or he has struck back. He keeps near it until he is told something else, also when
    /// the task is done.
    public AutoTarget? HuntingGround { get; set; }

    /// The map is a copy that he clears by himself, and leaves only when he is told to.
    public bool ClearsCopy { get; set; }

    /// On this map.
    internal Cell? HuntingPlace =>
        HuntingGround is { } ground && ground.TargetUuid == GameGlobalData.instance.mapData.m_mapID ? ground.TargetPos : null;

    /// Starts auto-fight and cancels any route. Does nothing when it is on, or while the player steers.
    public void Start()
    {
        if (AutoFightState || Hero is not { mDead: false } hero || hero.Steering.IsManual)
            return;
        StopFindWay(false);
        hero.Stop(-1, -1);
        BeginAutoFight(true, SearchRange);
    }

    /// Ends auto-fight when the present cast is over.
    public void StopAfterCast() => _stopsAfterCast = AutoFightState;

    public void BeginAutoFight(bool on, float range)
    {
        bool isChange = on != AutoFightState;
        (AutoFightState, MtourRange) = (on, range);
        _stopsAfterCast = false;
        if (!on)
        {
            StopFindWay(false);
            Target = null;
            Hero?.Stop(-1, -1);
        }
        if (!isChange)
            return;
        MonsterManager.instance.MonsterDoNotWalkClear(null);
        AutoFightChanged?.Invoke(on);
    }

    public void CloseAutoFight()
    {
        if (AutoFightState)
            BeginAutoFight(false, ShortSearchRange);
    }

    /// A shorter range given at the start applies until the hero stands idle.
    internal void WidenSearch() => MtourRange = SearchRange;

    public void ResetInitData()
    {
        StopFindWay(false);
        Target = null;
    }
}
