namespace Willowgate;

/// <summary>Plays the hero while auto-fight is on: collects loot, else fights, else roams. Whatever takes
/// too long is skipped for a while.</summary>
public sealed partial class AutoFight : RoleStore<AutoFight>
{
    public enum Activity { None, Loot, Fight, Roam }

    const float DecisionSeconds = 0.2f, LootTimeoutSeconds = 8, FightTimeoutSeconds = 10;
    const float BagFullTipSeconds = 2, DismountRetrySeconds = 2, SidestepSeconds = 2;
    const int BagFullText = 10071;

    /// <summary>What he skips gets a new chance after this time.</summary>
    const float SkipSeconds = 40;

    /// <summary>So long he lets the player choose the place for a ground skill.</summary>
    const float AimTimeoutSeconds = 5;

    /// <summary>Seconds in which the hero was free to act. All times below are on this clock.</summary>
    double _clock;
    double _nextDecision, _timeout, _nextRoam, _nextDismount, _nextSidestep, _nextBagFullTip, _skipsUntil;
    DropItem? _loot;
    MessageCharacterController? _enemy;
    Cell _decidedAt;
    int _lootArrivals;
    bool _wasEngaged;

    public AutoFight()
    {
        Listen<Action<bool>>(handler => Routes.AutoFightChanged += handler, handler => Routes.AutoFightChanged -= handler, _ => Reset());
        Listen<Action<MessageCharacterController>>(handler => Casts.Unreachable += handler, handler => Casts.Unreachable -= handler,
            OnUnreachable);
        ListenToCasts();
    }

    public Activity Current { get; private set; }

    static AutoRealize Routes => AutoRealize.instance;
    static HeroCasts Casts => HeroCasts.instance;
    static DropItemManager Drops => DropItemManager.instance;

    /// <summary>The ids of monsters, players and loot that he leaves alone for a while.</summary>
    List<long> Skipped { get; } = [];

    /// <summary>Each frame of auto-fight.</summary>
    internal void Tick(MainCharacterController hero)
    {
        if (Casts.AimSeconds > AimTimeoutSeconds)
            Casts.CancelAim();
        if (MustWait(hero))
            return;
        _clock += Clock.Delta;
        if (hero.FsmMachine.Is(CharacterStateType.IDLE_STATE))
            Routes.WidenSearch();
        if (_clock < _nextDecision && !HasSomethingEnded(hero))
            return;
        _nextDecision = _clock + DecisionSeconds;
        if (_clock >= _skipsUntil)
        {
            _skipsUntil = _clock + SkipSeconds;
            Skipped.Clear();
        }
        (_decidedAt, _lootArrivals) = (hero.Next ?? hero.At, Drops.Arrivals);
        Dismount(hero);
        if (!CollectLoot(hero) && !Fight(hero))
            Roam(hero);
        _wasEngaged = HeroOrder.Has(OrderParts.Cast | OrderParts.Route);
    }

    /// <summary>A condition or the player has him, or he is early in a cast: the next one is chosen
    /// when this one has had its effect.</summary>
    static bool MustWait(MainCharacterController hero) => hero.IsHeld || hero.mIsFear || hero.AreSkillsLocked || hero.Steering.IsManual
        || hero.FsmMachine.IsOrWillBe(CharacterStateType.PUSH_MOVE_STATE) || Routes.IsTravelling || Casts.Pending?.Source == CastSource.Hand
        || HeroOrder.Has(OrderParts.Aim) || CastSecondsLeft(hero) > OrderAheadSeconds + Clock.Delta;

    /// <summary>A cast, a route, a step or a life has ended, or loot has come or gone.</summary>
    bool HasSomethingEnded(MainCharacterController hero) => (_wasEngaged && !HeroOrder.Has(OrderParts.Cast | OrderParts.Route))
        || (hero.Next ?? hero.At) != _decidedAt || Drops.Arrivals != _lootArrivals
        || (Current == Activity.Fight && (TargetChoice.SelectedEnemy != _enemy || (CastSecondsLeft(hero) > 0 && Casts.Pending is null)))
        || (Current == Activity.Loot && (Drops.Get(_loot!.m_serverID) is null || (hero.Next is null && !Routes.IsAutoMove)));

    void Reset()
    {
        Current = Activity.None;
        (_loot, _enemy) = (null, null);
        Skipped.Clear();
        _nextDecision = _nextDismount = _nextRoam = 0;
        _unreportedCasts = _initiativeSlot = 0;
    }

    /// <summary>Ends the order and the route of the activity before.</summary>
    void Begin(Activity activity, float timeoutSeconds = float.PositiveInfinity)
    {
        HeroOrder.Replace();
        Current = activity;
        _timeout = _clock + timeoutSeconds;
    }

    void Dismount(MainCharacterController hero)
    {
        if (hero.m_info.m_mountConfigID <= 0 || _clock < _nextDismount)
            return;
        _nextDismount = _clock + DismountRetrySeconds;
        Helpers.instance.UpOrDownMount(false);
    }

    static bool WalkTo(Cell cell, RoutePurpose purpose) => Routes.WalkTo(new(GameGlobalData.instance.mapData.m_mapID, cell), purpose);

    // Loot

    /// <summary>False when there is nothing to collect.</summary>
    bool CollectLoot(MainCharacterController hero)
    {
        while (NextLoot(hero) is { } piece)
        {
            if (Current != Activity.Loot || piece != _loot)
                Begin(Activity.Loot, LootTimeoutSeconds);
            _loot = piece;
            if (!PickUp.IsInRange(hero.Next ?? hero.At, piece.Pos, Drops.curPickVal))
            {
                if (_clock < _timeout && (Routes.IsPickUp || WalkTo(piece.Pos, RoutePurpose.Loot)))
                    return true;
            }
            else if (hero.Next is not null)
            {
                Routes.StopFindWay(false);
                return true;
            }
            else
                Drops.ClinetCheckPickItems();
            if (Drops.Get(piece.m_serverID) is not null)
                Skipped.Add(piece.m_serverID);
            Begin(Activity.None);
        }
        return false;
    }

    /// <summary>The piece that he is on his way to, as long as he wants it; else the nearest.</summary>
    DropItem? NextLoot(MainCharacterController hero)
    {
        if (Drops.Dic.Count == 0 || !Drops.AutoPick)
            return null;
        if (Current == Activity.Loot && Drops.Get(_loot!.m_serverID) is { IsExcluded: false } current && PickUp.InBag(current.itemDef!, 1))
            return current;
        var nearest = PickUp.Nearest(Drops.Dic, hero.Next ?? hero.At, Skipped, PickUp.InBag, out bool isBagFull);
        if (isBagFull && _clock > _nextBagFullTip)
        {
            _nextBagFullTip = _clock + BagFullTipSeconds;
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, Helpers.Language(BagFullText));
            Upkeep.instance.SellForRoom();
        }
        return nearest;
    }

    // Fight

    /// <summary>False when there is no enemy.</summary>
    bool Fight(MainCharacterController hero)
    {
        if (Current == Activity.Fight && _clock >= _timeout && _enemy.Live() is { } overdue)
            Skipped.Add(overdue.m_info.m_ID);
        var enemy = TargetSearch.KeepOrFind(hero, Skipped);
        GameGlobalData.instance.mSeleteCharacter = enemy;
        if (enemy is null)
            return false;
        if (Current != Activity.Fight || enemy != _enemy)
            Begin(Activity.Fight, FightTimeoutSeconds);
        _enemy = enemy;
        if (hero.m_info.m_mountConfigID <= 0 && !Sidestep(hero, enemy))
            OrderCast(hero, enemy);
        return true;
    }

    /// <summary>True while he leaves a cell that he shares with a player.</summary>
    bool Sidestep(MainCharacterController hero, MessageCharacterController enemy)
    {
        if (Routes.SkillAuto)
            return Casts.Pending is null;
        if (_clock < _nextSidestep || hero.Next is not null || !hero.IsPlayerOn(hero.At))
            return false;
        _nextSidestep = _clock + SidestepSeconds;
        HeroOrder.Replace();
        return AttackSpot.Find(hero.At, MainCharacterController.Round(enemy.m_info.m_pos), Casts.Reach(0), HeroCasts.IsFree) is { } spot
            && WalkTo(spot, RoutePurpose.Approach);
    }

    void OnUnreachable(MessageCharacterController enemy)
    {
        if (Routes.AutoFightState)
            Skipped.Add(enemy.m_info.m_ID);
    }

    // Roam

    /// <summary>Over the whole map, unless he has a hunting ground: then he turns back in time.</summary>
    void Roam(MainCharacterController hero)
    {
        if (Current != Activity.Roam)
            Begin(Activity.Roam);
        var home = Routes.HuntingPlace is { } place && hero.At.StepsTo(place) > AutoRealize.HuntingCells ? place : (Cell?)null;
        if (_clock < _nextRoam || (Routes.IsAutoMove && (home is null || Routes.Target?.TargetPos == home)))
            return;
        _nextRoam = _clock + DecisionSeconds;
        if (home is null || !WalkTo(home.Value, RoutePurpose.Roam))
            WalkTo(MainCharacterController.GetNextDirectionPos(), RoutePurpose.Roam);
    }
}
