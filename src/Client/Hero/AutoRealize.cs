namespace Willowgate;

/// <summary>A destination: a map and a cell on it.</summary>
public sealed record AutoTarget(int TargetUuid, Cell TargetPos);

/// <summary>Why the hero follows a route. The last three are part of a fight: they show no sign and
/// no tip, and never end auto-fight.</summary>
public enum RoutePurpose { Place, Task, Partner, Approach, Loot, Roam }

/// <summary>Automatic movement and fighting: walks the hero to a cell on this map or a neighbouring one.</summary>
public sealed partial class AutoRealize : SingleInstance<AutoRealize>
{
    const string BlockedTip = "目标点是阻挡,无法寻路 ";

    /// <summary>Goal first, the next cell last.</summary>
    readonly List<Cell> _path = [];

    /// <summary>The route ends at a transport NPC and continues on the target's map.</summary>
    bool _isCrossMap;
    bool _isSignShown;

    static MainCharacterController? Hero => MainCharacter.instance?.controller;

    /// <summary>Off while a map changes.</summary>
    public bool Work { get; set; } = true;

    public bool AutoFightState { get; private set; }
    public bool AutoMoveState => IsAutoMove;
    public bool IsAutoMove { get; private set; }
    public float MtourRange { get; private set; } = 43;
    public AutoTarget? Target { get; private set; }
    public IReadOnlyList<Cell> GetPathPosList => _path;

    /// <summary>Of the running route, or of the last one.</summary>
    public RoutePurpose Purpose { get; private set; }

    /// <summary>The hero is walking into range for a skill.</summary>
    public bool SkillAuto => IsAutoMove && Purpose == RoutePurpose.Approach;

    /// <summary>The hero is walking to loot.</summary>
    public bool IsPickUp => IsAutoMove && Purpose == RoutePurpose.Loot;

    /// <summary>The hero is travelling to a place, a task or a partner, or is about to.</summary>
    public bool IsTravelling => TaskAutoRoute.instance.enabled || (IsAutoMove && !IsFightRoute);

    bool IsFightRoute => Purpose >= RoutePurpose.Approach;

    /// <summary>The next cell of the route.</summary>
    public Cell? CurrentPos => _path.Count > 0 ? _path[^1] : null;

    /// <summary>The kind of target of the next teleport request; 0 for none.</summary>
    public int UseType { get; set; }

    /// <summary>The id of the target of the next teleport request.</summary>
    public int UseId { get; set; }

    /// <summary>Starts a new route in place of the current one, from the next cell on. False when there is no path.</summary>
    public bool WalkTo(AutoTarget target, RoutePurpose purpose = RoutePurpose.Place)
    {
        if (purpose is RoutePurpose.Place or RoutePurpose.Partner)
            HeroOrder.RaiseGivenByPlayer();
        StopFindWay(false);
        Begin(target, purpose);
        return IsAutoMove;
    }

    public void BeginFindWayAsync(AutoTarget? target)
    {
        if (target is not null)
            Begin(target, TaskAutoRoute.instance.enabled ? RoutePurpose.Task : RoutePurpose.Place);
    }

    /// <summary>Walks to the partner of a paired gesture.</summary>
    public void RoleIntimateContactAsync()
    {
        if (GameGlobalData.instance.m_intimate_contact_target.Live() is { } partner)
            WalkTo(new(GameGlobalData.instance.mapData.m_mapID, MainCharacterController.Round(partner.m_info.m_pos)), RoutePurpose.Partner);
    }

    void Begin(AutoTarget target, RoutePurpose purpose)
    {
        if (purpose < RoutePurpose.Approach)
            HeroOrder.Replace(by: OrderParts.Route);
        (Target, Purpose) = (target, purpose);
        int here = GameGlobalData.instance.mapData.m_mapID;
        if (target.TargetUuid == here)
            SetAutoMoveEndPos(target.TargetPos);
        else if (TransportNpcCell(here, target.TargetUuid) is { } npcCell)
        {
            SetAutoMoveEndPos(npcCell);
            _isCrossMap = IsAutoMove;
            // Stop in front of the NPC, not on its cell.
            if (_path.Count > 0 && _path[0] == npcCell)
                _path.RemoveAt(0);
        }
        else
        {
            StopFindWay(false);
            Hero?.Stop(-1, -1);
        }
    }

    /// <summary>The cell of the NPC that transports to that map.</summary>
    static Cell? TransportNpcCell(int map, int to)
    {
        foreach (var (id, cell) in NpcDefManager.GetNpcInfo(map))
            if (NpcDefManager.GetDataByID(id) is { } row && row.Service == NpcServices_Type.Npc_Transfer && row.Destination == to)
                return cell;
        return null;
    }

    /// <summary>Walks to a cell of this map. A route that is under way goes on instead.</summary>
    public bool SetAutoMoveEndPos(Cell goal)
    {
        if (Hero is not { } hero)
            return false;
        if (hero.Steering.IsManual || hero.mDead)
            return FailRoute();
        if (!MapControl.Instance.IsWalkOrRun(goal.X, goal.Z))
        {
            if (IsFightRoute)
                return false;
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, BlockedTip);
            StopFindWay(false);
            CloseAutoFight();
            hero.Stop(-1, -1);
            return false;
        }
        var from = hero.Next ?? hero.At;
        if (_path.Count == 0 && from != goal)
            FindPath(from, goal);
        bool isThere = _path.Count == 0 && from == goal;
        if (_path.Count == 0 && !isThere)
            return FailRoute();
        // Who is afraid sets out when he can.
        hero.Steering.FollowRoute();
        IsAutoMove = true;
        if (isThere)
            return false;
        hero.MoveTo(default);
        ShowSign(!IsFightRoute);
        return true;
    }

    /// <summary>Failed path searches during a fight show no tip.</summary>
    void FindPath(Cell from, Cell to)
    {
        if (!IsFightRoute)
            AStarAlgorithm._instance.FindPath2(from, to, _path);
        else if (MapControl.Instance.Finder?.Find(from, to, _path) != true)
            _path.Clear();
    }

    /// <summary>No route exists. Auto-fight stays on.</summary>
    bool FailRoute()
    {
        StopFindWay(false);
        return false;
    }

    /// <summary>The route's next cell after this one; null at its end.</summary>
    internal Cell? NextCell(Cell at)
    {
        while (_path.Count > 0 && _path[^1] == at)
            _path.RemoveAt(_path.Count - 1);
        // A push or a correction has moved the hero off the route: search again.
        if (_path.Count > 0 && at.StepsTo(_path[^1]) > 1)
        {
            var goal = _path[0];
            _path.Clear();
            FindPath(at, goal);
            return _path.Count > 1 && _path[^1] == at ? _path[^2] : CurrentPos;
        }
        return CurrentPos;
    }

    /// <summary>Only a cross-map route survives a map change.</summary>
    internal void LeaveMap()
    {
        Work = false;
        if (_isCrossMap)
            _path.Clear();
        else
            StopFindWay(false);
    }

    /// <summary>Continues a cross-map route on the new map.</summary>
    public void FindNextWayAsync()
    {
        if (!_isCrossMap || Target is not { } target)
            return;
        _isCrossMap = false;
        BeginFindWayAsync(target);
    }

    public void StopFindWay(bool unused)
    {
        IsAutoMove = _isCrossMap = false;
        _path.Clear();
        Hero?.Steering.Release(SteeringSource.Route);
        ShowSign(false);
        if (TaskAutoRoute.instance.enabled)
        {
            UIEventManager.instance.OnEvent(UIEventEnum.TaskFindWayBreakOff);
            TaskAutoRoute.instance.AutoRouteBreak();
        }
    }

    void ShowSign(bool on)
    {
        if (_isSignShown == on)
            return;
        _isSignShown = on;
        UIEventManager.instance.OnEvent(UIEventEnum.FindWayShow, on);
    }

    /// <summary>Ends auto-fight and the route, and clears the destination.</summary>
    public void CloseReset()
    {
        CloseAutoFight();
        StopFindWay(false);
        Target = null;
    }

    /// <summary>Called every frame by the hero.</summary>
    public void FixedUpdateAsync()
    {
        if (!Work || Hero is not { } hero)
            return;
        Arrive(hero);
        // Resume a route that a hit or a cast has interrupted.
        if (_path.Count > 0 && IsAutoMove && hero.Steering.FollowRoute())
            hero.RequestMove();
        if (_stopsAfterCast && !hero.FsmMachine.IsOrWillBe(CharacterStateType.SKILL_STATE))
            CloseAutoFight();
        if (AutoFightState && !hero.mDead && !_stopsAfterCast)
            AutoSteps.instance.Decide?.Invoke();
        AutoSteps.instance.Upkeep?.Invoke();
    }

    void Arrive(MainCharacterController hero)
    {
        if (!IsAutoMove || _path.Count > 0 || hero.Next is not null)
            return;
        // At the transport NPC the route waits for the map change.
        if (_isCrossMap)
        {
            ShowSign(false);
            return;
        }
        bool isThere = Target is { } target && target.TargetUuid == GameGlobalData.instance.mapData.m_mapID && target.TargetPos == hero.At;
        if (isThere && TaskAutoRoute.instance.enabled)
            TaskAutoRoute.instance.AutoRouteFinish();
        else
            StopFindWay(false);
    }
}
