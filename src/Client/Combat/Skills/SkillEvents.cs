namespace Willowgate;

/// The lists of the skill book.
public enum SkillType { Actively, Passivity, Set }

public static partial class UIEventEnum
{
    /// int slot, bool initiative: casts that slot of the bar. With `initiative` also while the skill cools down, in case it is ready in
    /// time.
    public static readonly UIEvent<int, bool> SkillButton = new(30005);

    /// `LockSkillIndex` has changed.
    public static readonly UIEvent SkillLockReady = new(30006);

    /// A cast request has gone out.
    public static readonly UIEvent SendSkillEnter = new(21029);

    /// int bar position, float milliseconds: a cooldown has begun.
    public static readonly UIEvent<int, float> SkillUse = new(50001);

    /// int slot: a cooldown was ended early.
    public static readonly UIEvent<int> SkillCDToOver = new(50002);

    public static readonly UIEvent SkillWheelChanged = new(50003);
    public static readonly UIEvent SkillBarChanged = new(50004);

    /// int index 0 to 3, bool on: the switch of an automatic skill has changed.
    public static readonly UIEvent<int, bool> AutoSkillSwitched = new(50007);

    /// A queued automatic skill was cast or dropped.
    public static readonly UIEvent<SkillDef> HideAutoSkillPickOnBg = new(80002);
}

public sealed partial class EventDeleManager
{
    /// The hero is to cast the skill in that slot.
    public Action<Skill, int>? useSkillEvent;

    /// A skill was learned or raised.
    public Action<Skill>? refreshSkill;

    /// A list is asked for; the answer, with whether it holds the passive skills.
    public Action<SkillType>? skillTypeEvent;
    public Action<List<Skill>, bool>? skillListTypeEvent;
}
