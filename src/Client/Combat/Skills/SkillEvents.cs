namespace Willowgate;

/// <summary>The lists of the skill book.</summary>
public enum SkillType { Actively, Passivity, Set }

public static partial class UIEventEnum
{
    /// <summary>int slot, bool initiative: casts that slot of the bar. With `initiative` also while the skill cools
    /// down, in case it is ready in time.</summary>
    public static readonly UIEvent<int, bool> SkillButton = new(30005);

    /// <summary>`LockSkillIndex` has changed.</summary>
    public static readonly UIEvent SkillLockReady = new(30006);

    /// <summary>A cast request has gone out.</summary>
    public static readonly UIEvent SendSkillEnter = new(21029);

    /// <summary>int bar position, float milliseconds: a cooldown has begun.</summary>
    public static readonly UIEvent<int, float> SkillUse = new(50001);

    /// <summary>int slot: a cooldown was ended early.</summary>
    public static readonly UIEvent<int> SkillCDToOver = new(50002);

    public static readonly UIEvent SkillWheelChanged = new(50003);
    public static readonly UIEvent SkillBarChanged = new(50004);

    /// <summary>int index 0 to 3, bool on: the switch of an automatic skill has changed.</summary>
    public static readonly UIEvent<int, bool> AutoSkillSwitched = new(50007);

    /// <summary>A queued automatic skill was cast or dropped.</summary>
    public static readonly UIEvent<SkillDef> HideAutoSkillPickOnBg = new(80002);
}

public sealed partial class EventDeleManager
{
    /// <summary>The hero is to cast the skill in that slot.</summary>
    public Action<Skill, int>? useSkillEvent;

    /// <summary>A skill was learned or raised.</summary>
    public Action<Skill>? refreshSkill;

    /// <summary>The skills of that kind are asked for.</summary>
    public Action<SkillType>? skillTypeEvent;

    /// <summary>The answer to `skillTypeEvent`, with whether the skills are passive.</summary>
    public Action<List<Skill>, bool>? skillListTypeEvent;
}
