namespace Willowgate;

/// <summary>Reminders along the lower edge of the main screen.</summary>
public enum BottomRemindType
{
    None = -1, Team, Mail, Rein, Bag, Job, Hecheng, Activity, EquipUpStar, Friend, PeivateChat, NeiGong, GodBless, GodRing,
    Binghun, SiXiang, Zijue, Skill, Mount, Wing, Zhaoji = 100,
}

public sealed partial class EventDeleManager
{
    /// <summary>Raised when a reminder should be shown or hidden.</summary>
    public Action<BottomRemindType, bool>? bottomRemindTypeEvent;
}
