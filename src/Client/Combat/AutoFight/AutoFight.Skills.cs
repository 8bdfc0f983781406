namespace Willowgate;

/// <summary>Which slot auto-fight orders.</summary>
public sealed partial class AutoFight
{
    /// <summary>The next cast is ordered this long before the present one ends.</summary>
    const float OrderAheadSeconds = 0.1f;

    /// <summary>A skill that cools down for longer is not waited for: a plain attack takes only twice as long.</summary>
    const float MostWaitSeconds = 0.25f;

    /// <summary>After so many attacks without a hit report a warrior falls back on his plain attack.</summary>
    const int MaxUnreportedCasts = 3;

    const int CommonMonster = 1;

    readonly List<BarSkill> _bar = [];
    int _unreportedCasts;

    /// <summary>A slot that event 50006 has queued.</summary>
    int _initiativeSlot;

    /// <summary>Event 50006 has paused auto-fight's casts.</summary>
    bool _isPaused;

    static MainCharacterSkills Skills => MainCharacterSkills.instance;

    public static bool IsCanMpUseSkill(int slot) => Skills.GetSlotSkill(slot) is { } skill && !HeroCasts.LacksMana(skill);

    static float CastSecondsLeft(MainCharacterController hero) =>
        hero.FsmMachine.m_nextState is MainCharacterSkillState next ? next.SecondsLeft : HeroCasts.CastOf(hero)?.SecondsLeft ?? 0;

    void ListenToCasts()
    {
        var reports = SkillUseCheckManager.instance;
        Listen<Action<long, int, List<skill_effect>>>(handler => reports.Shown += handler, handler => reports.Shown -= handler,
            OnHitReport);
        Listen(() => ref EventDeleManager.instance.skillDefEvent, OnCastEnded);
        Listen(UIEventEnum.InitiativeSkillOpen, OnInitiativeSkillOpen);
    }

    /// <summary>Attacks that the server ignores do not keep him at a target for ever.</summary>
    void OnCastEnded(SkillDef? row)
    {
        if (row?.TargetType is not (CommonTargetType.UseOnATarget or CommonTargetType.MapUseAtSomePoint))
            return;
        if (++_unreportedCasts <= MaxUnreportedCasts && Current == Activity.Fight)
            _timeout = _clock + FightTimeoutSeconds;
    }

    /// <summary>The report comes before its cast ends, so that cast is counted out in advance.</summary>
    void OnHitReport(long caster, int skill, List<skill_effect> targets)
    {
        if (caster == Helpers.PlayerInfo.m_ID)
            _unreportedCasts = MainCharacter.instance?.controller is { } hero && CastSecondsLeft(hero) > 0 ? -1 : 0;
    }

    void OnInitiativeSkillOpen(int slot, bool isOpen)
    {
        if (slot == 0)
            _isPaused = isOpen;
        if (isOpen)
            _initiativeSlot = slot;
    }

    void OrderCast(MainCharacterController hero, MessageCharacterController enemy)
    {
        // The burning blade takes no time, so the blow is ordered in the same frame.
        for (int tries = 0; tries < 2 && !_isPaused && NextSlot(hero, enemy) is { } slot; tries++)
        {
            Casts.Order(new(slot, CastSource.AutoFight, enemy));
            if (Skills.GetSlotSkill(slot)?.m_info.Family != SkillFamily.RagingFire)
                return;
        }
    }

    /// <summary>Null while he waits for a cooldown.</summary>
    int? NextSlot(MainCharacterController hero, MessageCharacterController enemy)
    {
        if (_initiativeSlot is > 0 and var queuedByEvent)
        {
            _initiativeSlot = 0;
            return queuedByEvent;
        }
        if (hero.IsCareerWarrior && _unreportedCasts >= MaxUnreportedCasts)
            return 0;
        if (Casts.QueuedSlot is { } queued && SkillSettingSaveFile.instance.IsAllowed(Skills.GetSlotSkill(queued)!.m_info))
            return queued;
        if (hero.IsCareerWarrior && MainCharacterBuffs.instance.RagingFireBuff != 0)
            return 0;
        var now = SituationOf(hero, enemy);
        int slot = SkillChoice.Next(now);
        if (slot != 0)
            return slot;
        if (SkillChoice.IsSkillFloor(now))
            return null;
        return !hero.IsCareerWarrior
            && Describe(hero, 1) is { IsReady: true, Row: { TargetType: CommonTargetType.UseOnATarget, Kind: not CommonType.AddBuff } }
            ? 1
            : 0;
    }

    SkillSituation SituationOf(MainCharacterController hero, MessageCharacterController enemy)
    {
        _bar.Clear();
        for (int slot = 0; slot < Skills.AllShowSlot.Count; slot++)
            if (Describe(hero, slot) is { } skill)
            {
                int place = _bar.Count;
                while (place > 0 && _bar[place - 1].Row.m_sill_priority < skill.Row.m_sill_priority)
                    place--;
                _bar.Insert(place, skill);
            }
        var record = hero.m_info;
        return new()
        {
            Career = record.m_career,
            Skills = _bar,
            Distance = AttackSpot.Steps(hero.Next ?? hero.At, MainCharacterController.Round(enemy.m_info.m_pos)),
            Enemies = hero.IsCareerWarrior || enemy is PlayerBase
                ? TargetChoice.SkillsToJudge(hero).Count
                : MonsterManager.instance.GetNearGridAll(enemy.m_info.m_pos, 1).Count,
            HealthPercent = record.m_HP * 100f / Math.Max(record.m_maxHP, 1),
            Mana = record.m_MP,
            HasAllPets = PetManager.instance.HavePetTotal() >= Helpers.playerData.dogzCount,
            IsTargetCommon = enemy is MonsterBase
                && MonsterPropertyDefManager.GetDataByID(enemy.m_info.m_configID)?.m_monster_type == CommonMonster,
            HasTargetBothPoisons = enemy is { mIsGreenPosion: true, mIsRedPosion: true },
        };
    }

    /// <summary>Null for an empty slot, and for a skill that auto-fight leaves to the player.</summary>
    static BarSkill? Describe(MainCharacterController hero, int slot)
    {
        if (Skills.GetSlotSkill(slot) is not { m_isLearn: true, m_info: var row } skill || !SkillSettingSaveFile.instance.IsAllowed(row)
            || !SkillChoice.IsCandidate(row, hero.m_info.m_career))
            return null;
        float wait = skill.CooldownLeft - CastSecondsLeft(hero);
        return new(slot, row)
        {
            IsReady = HeroCasts.IsUsable(skill) && wait <= CastPlan.ReadySlackSeconds,
            IsReadySoon = wait <= MostWaitSeconds,
            IsForbidden = skill.IsLocked || !Helpers.instance.CanUseSkillByMap(row.m_id),
            HasBuff = MainCharacterBuffs.instance.HasBuffOf(row),
            HealPercent = SkillChoice.IsHealing(row) ? HealThresholds.Of(row.m_id) : 0,
        };
    }
}
