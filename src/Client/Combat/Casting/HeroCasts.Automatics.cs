namespace Willowgate;

/// <summary>What the hero casts by himself outside auto-fight: repeated attacks, a blow back, and the
/// skills that the settings switch on.</summary>
public sealed partial class HeroCasts
{
    const int ReadyText = 900086;

    static readonly SavedSetting<bool>[][] s_switches =
    [
        [Settings.ShowWarriorAutoSkillOne, Settings.ShowWarriorAutoSkillTwo, Settings.ShowWarriorAutoSkillThree,
            Settings.ShowWarriorAutoSkillFore],
        [Settings.ShowMasterAutoSkillOne, Settings.ShowMasterAutoSkillTwo, Settings.ShowMasterAutoSkillThree,
            Settings.ShowMasterAutoSkillFore],
        [Settings.ShowTaoistAutoSkillOne, Settings.ShowTaoistAutoSkillTwo, Settings.ShowTaoistAutoSkillThree,
            Settings.ShowTaoistAutoSkillFore],
    ];

    /// <summary>The skills that take the place of his next attacks.</summary>
    readonly List<Skill> _queued = [];

    /// <summary>One more attack follows of itself. With double hit on, so does the next one.</summary>
    bool _repeats;

    /// <summary>He has an order, or goes on attacking.</summary>
    public bool IsEngaged => (Parts & (OrderParts.Cast | OrderParts.Repeat)) != 0;

    /// <summary>The same, or he is in a cast.</summary>
    public bool IsAttacking => IsEngaged || (Hero is { } hero && CastOf(hero) is not null);

    public IReadOnlyList<Skill> AutoSkills => Skills.AutoSkills;

    public bool IsQueued(Skill skill) => _queued.Contains(skill);

    /// <summary>Whether the settings switch on the automatic skill at that place of `AutoSkills`.</summary>
    public static bool IsAutoSkillOn(int index) => (int)Helpers.PlayerInfo.m_career is >= 1 and <= 3 and var career
        && LocallySaveFile.instance.Get(s_switches[career - 1][index]);

    public static void SwitchAutoSkill(int index, bool on)
    {
        LocallySaveFile.instance.Set(s_switches[(int)Helpers.PlayerInfo.m_career - 1][index], on);
        if (Helpers.PlayerInfo.m_career == CommonEnum.Career_Type.Master)
            UIEventManager.instance.OnEvent(UIEventEnum.AutoSkillSwitched, index, on);
    }

    internal int? QueuedSlot
    {
        get
        {
            foreach (var skill in _queued)
                if (CanCast(skill.m_slotIndexAllShow))
                    return skill.m_slotIndexAllShow;
            return null;
        }
    }

    void OrderAutomatics(MainCharacterController hero)
    {
        var routes = AutoRealize.instance;
        if (routes.AutoFightState || TargetChoice.SelectedEnemy is null)
            _repeats = false;
        if (routes.AutoFightState || routes.IsTravelling || !MayCast(hero))
            return;
        for (int i = AutoSkills.Count - 1; i >= 0; i--)
            Offer(hero, AutoSkills[i], IsAutoSkillOn(i) || IsShieldDue(hero, AutoSkills[i]));
        if (!_repeats || Pending is not null || IsBusy(hero) || hero.Steering.IsManual || !CanCast(RepeatSlot))
            return;
        Order(new(RepeatSlot, CastSource.Automatic));
        _repeats = LocallySaveFile.instance.ShowAutoDoubleHit;
    }

    /// <summary>In a fight, also between single blows, the magic shield has a switch of its own.</summary>
    bool IsShieldDue(MainCharacterController hero, Skill skill) =>
        skill.m_info.Family == SkillFamily.MagicShield && LocallySaveFile.instance.AutoMoFaDun
        && (IsEngaged || hero.FsmMachine.Is(CharacterStateType.FIGHT_IDLE_STATE));

    /// <summary>A queued skill; the plain attack while the blade burns; else the career's usual attack, slot 1 or the
    /// plain attack, as far as usable.</summary>
    int RepeatSlot
    {
        get
        {
            if (QueuedSlot is { } queued)
                return queued;
            if (MainCharacterBuffs.instance.RagingFireBuff != 0)
                return 0;
            int slot = Math.Max(Skills.GetDefaultDoubleHitSkill(), 1);
            return CanCast(slot)
                && Skills.GetSlotSkill(slot)!.m_info.TargetType is CommonTargetType.UseOnATarget or CommonTargetType.MapUseAtSomePoint
                ? slot
                : 0;
        }
    }

    /// <summary>A buff is cast when it is missing, unless he rides, gathers or makes a gesture; any other skill is queued.</summary>
    void Offer(MainCharacterController hero, Skill skill, bool isOn)
    {
        var row = skill.m_info;
        if (!isOn || (row.Kind == CommonType.Summon && PetManager.instance.HavePetTotal() >= Helpers.playerData.dogzCount))
        {
            Unqueue(skill);
            return;
        }
        if (IsQueued(skill) || !CanCast(skill.m_slotIndexAllShow))
            return;
        if (row.Kind != CommonType.AddBuff)
            _queued.Add(skill);
        else if (Pending is null && !IsBusy(hero) && !hero.IsMount() && !Progress.progress
            && !hero.FsmMachine.IsOrWillBe(CharacterStateType.COMMON_STATE) && !MainCharacterBuffs.instance.HasBuffOf(row))
            Order(new(skill.m_slotIndexAllShow, CastSource.Automatic));
        else
            return;
        if (hero.IsCareerWarrior && (IsQueued(skill) || hero.Next is null))
            Tip(row.m_name + Helpers.Language(ReadyText));
    }

    void Unqueue(Skill skill)
    {
        if (_queued.Remove(skill))
            UIEventManager.instance.OnEvent(UIEventEnum.HideAutoSkillPickOnBg, skill.m_info);
    }

    void ClearQueue()
    {
        while (_queued is [.., var last])
            Unqueue(last);
    }

    /// <summary>Slots may hold other skills now.</summary>
    void OnBarChanged()
    {
        ClearQueue();
        CancelAim();
    }

    void OnAutoSkillSwitched(int index, bool on)
    {
        if (!on && AutoSkills.ElementAtOrDefault(index) is { } skill)
            Unqueue(skill);
    }

    void OnAutoRetaliateHit(bool on)
    {
        _repeats |= on && !IsEngaged;
    }

    /// <summary>A unit has hit the hero. He selects it if he has no target. With beat-back on, a standing hero turns on it, unless he
    /// hides; on a player also when he is fighting or hunting monsters.</summary>
    internal void BeatBack(MessageCharacterController attacker)
    {
        var (game, routes) = (GameGlobalData.instance, AutoRealize.instance);
        if (routes.IsTravelling || Hero is not { mDead: false } hero)
            return;
        // A player whom he does not fight would end an attack that still looks for its enemy.
        if (Pending is null || TargetChoice.IsEnemy(attacker))
            game.mSeleteCharacter ??= attacker;
        if (!LocallySaveFile.instance.ShowAutoBeatBack || hero.Steering.IsManual || Pending?.Source == CastSource.Hand
            || hero.mIsInvisible || Clock.Time < _hidingEnds)
            return;
        bool isFighting = IsEngaged || routes.AutoFightState;
        if (attacker is PlayerBase)
        {
            // Of two players he fights the first one on.
            if (!TargetChoice.IsEnemy(attacker) || (isFighting && TargetChoice.SelectedEnemy is PlayerBase))
                return;
            game.mSeleteCharacter = attacker;
            UIEventManager.instance.OnEvent(UIEventEnum.AutoRetaliateHit, true);
        }
        else if (!isFighting
            && (hero.FsmMachine.Is(CharacterStateType.IDLE_STATE) || hero.FsmMachine.Is(CharacterStateType.FIGHT_IDLE_STATE)))
            GameEntry.Event.CommonEvent.Dispatch((int)CommonEventEnum.OpenTaskAutoFight);
    }
}
