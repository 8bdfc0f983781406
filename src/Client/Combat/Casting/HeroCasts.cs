namespace Willowgate;

/// <summary>Owns what the hero is about to cast: at most one order, judged anew in each tick.</summary>
public sealed partial class HeroCasts : SingleInstance<HeroCasts>, IHeroCasts
{
    const float DismountSeconds = 2;

    /// <summary>By then the server has told that he is invisible.</summary>
    const double HidingSeconds = 2;

    const int AttackSpeedShareId = (int)Attribute_Type.Attack_Speed_Share;

    /// <summary>He can stand there to attack.</summary>
    internal static readonly Func<Cell, bool> IsFree = static cell =>
        MapControl.Instance.IsWalkOrRun(cell.X, cell.Z) && Hero?.IsPlayerOn(cell) != true;

    /// <summary>The enemy's cell for which the running approach was planned.</summary>
    Cell? _approached;
    double? _dismountEnds;
    double _hidingEnds;
    bool _isMpTip;

    public CastOrder? Pending { get; private set; }

    /// <summary>There is no way into reach of that unit; the order was dropped.</summary>
    public event Action<MessageCharacterController>? Unreachable;

    public int WaitingSlot => Skills.LockSkillIndex;

    public OrderParts Parts => (Pending is null ? OrderParts.None : OrderParts.Cast)
        | (_repeats ? OrderParts.Repeat : OrderParts.None) | (WaitingSlot == 0 ? OrderParts.None : OrderParts.Aim);

    public float ShieldSeconds => MainCharacterBuffs.instance.GetBuff(MainCharacterBuffs.MagicShield)?.GetTime() ?? 0;

    static MainCharacterController? Hero => MainCharacter.instance?.controller;
    static MainCharacterSkills Skills => MainCharacterSkills.instance;

    internal static AttackSpeed AttackSpeed =>
        new(Helpers.PlayerInfo.m_attackSpeedPer, Helpers.playerData.GetByBaseDataId(AttackSpeedShareId));

    internal static void Register()
    {
        var casts = instance;
        IHeroCasts.Current = casts;
        EventDeleManager.instance.useSkillEvent += casts.OnUseSkill;
        EventDeleManager.instance.characterControllerEvent += casts.OnSelected;
        UIEventEnum.PlaceChosen.Subscribe(casts.SkillLockRelease);
        UIEventEnum.AutoRetaliateHit.Subscribe(casts.OnAutoRetaliateHit);
        UIEventEnum.AutoSkillSwitched.Subscribe(casts.OnAutoSkillSwitched);
        UIEventEnum.SkillBarChanged.Subscribe(casts.OnBarChanged);
        MainCharacterController.Fell += casts.Reset;
        SceneHelper.At(Stage.Clear, casts.Reset);
        WorldReset.Register(ResetStep.Stop, casts.Reset);
    }

    public int Reach(int slot) => Skills.GetSlotSkill(slot)?.m_info.m_distance ?? 0;

    /// <summary>Learned, ready, payable, and forbidden neither by the map nor by the server.</summary>
    public bool CanCast(int slot) => Skills.GetSlotSkill(slot) is { CooldownLeft: 0 } skill && IsUsable(skill);

    internal static bool IsUsable(Skill skill) => skill is { m_isLearn: true, IsPassivitySkill: false, IsLocked: false }
        && !LacksMana(skill) && Helpers.instance.CanUseSkillByMap(skill.m_info.m_id);

    internal static bool LacksMana(Skill skill) => Helpers.PlayerInfo.m_MP < skill.m_info.m_mp;

    /// <summary>What a condition forbids he does when it is over; a press meanwhile is refused.</summary>
    static bool MayCast(MainCharacterController hero) => !hero.AreSkillsLocked && MayCastLater(hero);

    static bool MayCastLater(MainCharacterController hero) => !hero.mDead && !MainCharacterController.AwaitsArenaStart;

    /// <summary>The cast that he is in, until it is over.</summary>
    internal static MainCharacterSkillState? CastOf(MainCharacterController hero) =>
        hero.FsmMachine.m_curState is MainCharacterSkillState { IsOver: false } cast ? cast : null;

    static bool IsBusy(MainCharacterController hero) => hero.AreSkillsLocked || hero.FsmMachine.m_nextState?.IsCanSkill() == false
        || hero.FsmMachine.m_curState?.IsCanSkill() == false || ClientSession.IsRestoring;

    /// <summary>Replaces a pending order of the same or a lower rank.</summary>
    public void Order(CastOrder order)
    {
        if (Hero is not { } hero || Skills.GetSlotSkill(order.Slot) is not { } skill)
            return;
        if (order.Source != CastSource.Hand && order.Slot != 0 && LacksMana(skill))
        {
            if (!_isMpTip)
                Tip("MP不足");
            _isMpTip = true;
            Order(order with { Slot = 0, Cell = null });
        }
        else if (skill.m_info.Family == SkillFamily.RagingFire)
        {
            if (MayCast(hero) && !ClientSession.IsRestoring && CanCast(order.Slot))
                CastAtOnce(hero, skill);
        }
        else if (Pending is not { } pending || pending.Source <= order.Source)
            Pending = order;
    }

    /// <summary>Without a state: he goes on with what he does.</summary>
    void CastAtOnce(MainCharacterController hero, Skill skill)
    {
        WinMain.c_immediateAttackProtocolTime = WinMain.C_LocalTimeMs;
        AudioPlayHelper.PlayUnitSFX(SkillDefManager.AttackEffectAudioStar(skill.m_info.m_id));
        IUnitEffects.Current.On(hero.Owner, skill.m_info.m_casterRes, EffectPlace.Plain, once: true);
        new SkillTrigger(skill.m_info, hero.m_info.m_ID).Send();
        skill.UseSucceed(CastTimes.Of(skill.m_info, AttackSpeed).CooldownSeconds);
        Unqueue(skill);
        EventDeleManager.instance.skillDefEvent?.Invoke(null);
    }

    public void Tick(MainCharacterController hero)
    {
        TargetChoice.DropFarTarget(hero);
        OrderAutomatics(hero);
        if (Pending is not { } order)
            return;
        if (Skills.GetSlotSkill(order.Slot) is not { } skill)
        {
            Drop();
            return;
        }
        var enemy = EnemyOf(order, skill.m_info, hero);
        var plan = CastPlan.For(SituationOf(hero, order, skill, enemy));
        if (plan.Step is CastStep.Approach or CastStep.Cast && order.Source == CastSource.Hand
            && skill.m_info.TargetType == CommonTargetType.UseOnATarget)
            _repeats = LocallySaveFile.instance.ShowAutoDoubleHit;
        if (plan.Step == CastStep.Cast && order.Source == CastSource.Hand && enemy is PlayerBase player
            && plan.Aim.Id == player.m_info.m_ID && TargetChoice.IsProtected(player))
            Tip("安全区域内此操作无效");
        // The next blow would show him again. What he casts by himself never ends auto-fight.
        if (plan.Step == CastStep.Cast && order.Source == CastSource.Hand && skill.m_info.Family == SkillFamily.Hiding)
        {
            _repeats = false;
            _hidingEnds = Clock.Time + HidingSeconds;
            AutoRealize.instance.StopAfterCast();
        }
        switch (plan.Step)
        {
            case CastStep.Refuse: Drop(); break;
            case CastStep.Dismount: Dismount(order); break;
            case CastStep.NoTarget: MissTarget(order, skill.m_info); break;
            case CastStep.Approach: Approach(hero, plan, enemy); break;
            case CastStep.Cast: Cast(hero, skill, plan.Aim); break;
        }
    }

    /// <summary>Only a press by hand searches for an enemy, and only when it is his turn to act.</summary>
    static MessageCharacterController? EnemyOf(CastOrder order, SkillDef row, MainCharacterController hero)
    {
        if (order.Unit is { } unit)
            return TargetChoice.IsEnemy(unit) ? unit : null;
        return SearchesEnemy(order, row) && !IsBusy(hero) ? TargetChoice.instance.SearchEnemy() : TargetChoice.SelectedEnemy;
    }

    static bool SearchesEnemy(CastOrder order, SkillDef row) => order is { Source: CastSource.Hand, Unit: null }
        && (row.TargetType == CommonTargetType.UseOnATarget
            || (row.TargetType == CommonTargetType.MapUseAtSomePoint && order.Cell is null));

    /// <summary>The player has selected another whom he does not fight: an attack that is under way would take its enemy back.</summary>
    void OnSelected(MessageCharacterController? unit)
    {
        if (unit is PlayerBase && !TargetChoice.IsEnemy(unit)
            && Pending is { } order && Skills.GetSlotSkill(order.Slot) is { } skill && SearchesEnemy(order, skill.m_info))
            Stop();
    }

    static CastSituation SituationOf(MainCharacterController hero, CastOrder order, Skill skill, MessageCharacterController? enemy) => new()
    {
        Row = skill.m_info,
        Hero = new(hero.m_info.m_ID, hero.Next ?? hero.At),
        IsWarrior = hero.IsCareerWarrior,
        IsAllowed = MayCastLater(hero) && IsUsable(skill),
        CooldownLeft = skill.CooldownLeft,
        CastLeft = CastOf(hero)?.SecondsLeft ?? 0,
        IsBusy = IsBusy(hero),
        IsMounted = hero.m_info.m_mountConfigID > 0,
        Enemy = TargetOf(enemy),
        Teammate = TargetOf(TargetChoice.SelectedTeammate),
        Tapped = order.Cell,
    };

    /// <summary>A walking monster is aimed at where it is going.</summary>
    static CastTarget? TargetOf(MessageCharacterController? unit) => unit is null ? null : new(unit.m_info.m_ID,
        MainCharacterController.Round(unit is MonsterBase { curMoveTargetPos: var goal } && goal != default ? goal : unit.m_info.m_pos));

    void Dismount(CastOrder order)
    {
        if (_dismountEnds is null)
        {
            _dismountEnds = Clock.Time + DismountSeconds;
            Helpers.instance.UpOrDownMount(false);
        }
        else if (Clock.Time >= _dismountEnds)
        {
            Stop();
            if (order.Source == CastSource.Hand)
                Tip("请下马释放该技能");
        }
    }

    void MissTarget(CastOrder order, SkillDef row)
    {
        Stop();
        if (order.Source != CastSource.Hand)
            return;
        Tip("没有可以攻击的目标");
        RangeCircle.Flash(forPlayers: false, row.m_distance);
    }

    /// <summary>While the stick is held the order waits: the player may be on his way there himself.</summary>
    void Approach(MainCharacterController hero, CastPlan plan, MessageCharacterController? enemy)
    {
        var routes = AutoRealize.instance;
        if (hero.Steering.IsManual || (routes.SkillAuto && _approached == plan.Aim.Cell))
            return;
        _approached = plan.Aim.Cell;
        if (AttackSpot.Find(hero.Next ?? hero.At, plan.Aim.Cell, plan.Reach, IsFree) is { } spot
            && routes.WalkTo(new(GameGlobalData.instance.mapData.m_mapID, spot), RoutePurpose.Approach))
            return;
        Stop();
        if (enemy is not null)
            Unreachable?.Invoke(enemy);
    }

    void Cast(MainCharacterController hero, Skill skill, CastTarget aim)
    {
        Drop();
        Unqueue(skill);
        _refusedPresses = 0;
        _isMpTip &= skill.m_info.m_mp == 0;
        UIEventManager.instance.OnEvent(UIEventEnum.ClosePath);
        hero.FsmMachine.NextState(new MainCharacterSkillState(skill, aim));
    }

    void Drop()
    {
        Pending = null;
        (_approached, _dismountEnds) = (null, null);
        if (AutoRealize.instance.SkillAuto)
            AutoRealize.instance.StopFindWay(false);
    }

    public void Keep(OrderParts parts)
    {
        if ((parts & OrderParts.Repeat) == 0)
            _repeats = false;
        if ((parts & OrderParts.Cast) == 0)
            Drop();
        if ((parts & OrderParts.Aim) == 0)
            CancelAim();
    }

    /// <summary>The attack comes to nothing.</summary>
    void Stop() => Keep(OrderParts.Aim);

    void Reset()
    {
        Keep(OrderParts.None);
        ClearQueue();
        _refusedPresses = 0;
        _pressedOn = null;
    }

    static void Tip(string text) => UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, text);
}
