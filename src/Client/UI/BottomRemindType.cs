namespace Willowgate;

/// Reminders along the lower edge of the main screen.
public enum BottomRemindType
{
    None = -1, Team, Mail, Rein, Bag, Job, Hecheng, Activity, EquipUpStar, Friend, PeivateChat, NeiGong, GodBless, GodRing,
    Binghun, SiXiang, Zijue, Skill, Mount, Wing, Zhaoji = 100,
}

public sealed partial class EventDeleManager
{
    /// Raised when a reminder should be shown or hidden.
    public Action<BottomRemindType, bool>? bottomRemindTypeEvent;
}
