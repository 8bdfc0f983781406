namespace Willowgate;

/// Reminders along the lower edge of the main screen.
public enum BottomRemindType
{
    None = -1, Team, Mail, Rein, Bag, Job, Hecheng, Activity, EquipUpStar, Friend, PeivateChat, NeiGong, GodBless, GodRing,
    Binghun, SiXiang, Zijue, Skill, Mount, Wing, Zhaoji = 100,
}

public sealed partial class EventDeleManager
{
    /// Somebody has, or no longer has, a reason to show a reminder.
    public Action<BottomRemindType, bool>? bottomRemindTypeEvent;
}
