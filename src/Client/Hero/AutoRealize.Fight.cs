namespace Willowgate;

/// <summary>The switch of auto-fight. What the hero does while it is on is decided by `AutoSteps`.</summary>
public sealed partial class AutoRealize
{
    /// <summary>The search range for enemies, in cells.</summary>
    const float SearchRange = 20, ShortSearchRange = 15;

    /// <summary>So far from `HuntingGround` auto-fight seeks and roams.</summary>
    internal const int HuntingCells = 20;

    bool _stopsAfterCast;

    /// <summary>Auto-fight was switched on or off.</summary>
    public event Action<bool>? AutoFightChanged;

    /// <summary>Walking to loot is part of auto-fight.</summary>
    public bool AutoPickup => AutoFightState;

    /// <summary>Set while a task wants monsters of this species: auto-fight seeks only those, however far.</summary>
    public int? TaskSpecies { get; set; }

    /// <summary>Where a task or the map has sent him to fight, or he has struck back. He keeps near it until he is told something
    /// else, also when the task is done.</summary>
    public AutoTarget? HuntingGround { get; set; }

    /// <summary>The map is a copy that he clears by himself, and leaves only when he is told to.</summary>
    public bool ClearsCopy { get; set; }

    /// <summary>On this map.</summary>
    internal Cell? HuntingPlace =>
        HuntingGround is { } ground && ground.TargetUuid == GameGlobalData.instance.mapData.m_mapID ? ground.TargetPos : null;

    /// <summary>Starts auto-fight and cancels any route. Does nothing when it is on, or while the player steers.</summary>
    public void Start()
    {
        if (AutoFightState || Hero is not { mDead: false } hero || hero.Steering.IsManual)
            return;
        StopFindWay(false);
        hero.Stop(-1, -1);
        BeginAutoFight(true, SearchRange);
    }

    /// <summary>Ends auto-fight when the present cast is over.</summary>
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

    /// <summary>A shorter range given at the start applies until the hero stands idle.</summary>
    internal void WidenSearch() => MtourRange = SearchRange;

    public void ResetInitData()
    {
        StopFindWay(false);
        Target = null;
    }
}
