namespace Willowgate;

/// <summary>One skill of the hero, with its places on the bars and its cooldown.</summary>
public sealed class Skill(SkillDef row, bool isLearned)
{
    /// <summary>A cooldown as long as its cast must be over when the cast is, whatever the rounding.</summary>
    const float RoundingSeconds = 0.002f;

    double _usedAt;

    public SkillDef m_info { get; private set; } = row;

    /// <summary>False for a default skill of the career that he does not have yet.</summary>
    public bool m_isLearn { get; private set; } = isLearned;

    /// <summary>The slot on the bar; -1 = not on it.</summary>
    public int m_slotIndexAllShow { get; internal set; } = -1;

    /// <summary>The slot on the wheel; -1 = not on it.</summary>
    public int m_slotIndexRotate { get; internal set; } = -1;

    /// <summary>Proficiency.</summary>
    public int exp { get; set; }

    public bool IsPassivitySkill => m_info.IsPassive;
    public bool CanLevelUp => m_info.m_level < m_info.m_max_lv;

    /// <summary>The server forbids it for now.</summary>
    public bool IsLocked => MainCharacterSkills.instance.Locked.Contains(m_info.m_id);

    /// <summary>All is there for the next level.</summary>
    public bool CanBeRaised => m_isLearn && CanLevelUp && Helpers.level >= m_info.m_limit_level && CanLearn(m_info.m_level_up);

    /// <summary>The length of the last cooldown.</summary>
    public float CooldownSeconds { get; private set; }

    /// <summary>Seconds that are left of the cooldown; 0 when the skill is ready.</summary>
    public float CooldownLeft => (float)(_usedAt + CooldownSeconds - Clock.Time) is var left and > RoundingSeconds ? left : 0;

    /// <summary>Seconds that the cooldown has run; 0 only when the skill is ready.</summary>
    public float GetCD() => CooldownLeft > 0 ? Math.Max(CooldownSeconds - CooldownLeft, RoundingSeconds) : 0;

    /// <summary>The share of the cooldown that has run; 0 only when the skill is ready.</summary>
    public float GetPer() => CooldownLeft > 0 ? GetCD() / CooldownSeconds : 0;

    public static bool CanLearn(string cost) => SynthesisDefManager.IsMatEnough(cost, notify: false);

    /// <summary>Makes it another level of the skill; slots and cooldown stay.</summary>
    public void SkillInit(SkillDef row, bool isLearned) => (m_info, m_isLearn) = (row, isLearned);

    public void Use(int slot, bool initiative)
    {
        if (initiative || (m_isLearn && CooldownLeft == 0))
            EventDeleManager.instance.useSkillEvent?.Invoke(this, slot);
    }

    /// <summary>Starts the cooldown, in place of one that runs.</summary>
    public void UseSucceed(float seconds)
    {
        (_usedAt, CooldownSeconds) = (Clock.Time, seconds);
        if (m_slotIndexAllShow > 0)
            UIEventManager.instance.OnEvent(UIEventEnum.SkillUse, m_slotIndexAllShow - 1, seconds * 1000);
    }

    public void SetCDToOver()
    {
        CooldownSeconds = 0;
        UIEventManager.instance.OnEvent(UIEventEnum.SkillCDToOver, m_slotIndexAllShow);
    }
}
