namespace Willowgate;

public enum TaskBroadcast
{
    Show, Hide, TaskListChange, NpcOnClick, AllowGetOrComplete, CloseTurnItemIn, TurnItemInOpenBag, TurnItemInSelect, JumpTaskRefresh,
    JumpTaskItemOnClick, ActivityTaskRefresh, ActivityTaskTabRefresh, Offer_Show, Offer_Refresh, Offer_Spend, Offer_Receive,
    Offer_TaskNumber,
}

/// <summary>The bus of the task windows.</summary>
public sealed class UITaskBroadcastEvent : EventControler<TaskBroadcast>
{
    public static UITaskBroadcastEvent instance => SingleInstance<UITaskBroadcastEvent>.instance;
}

public static partial class UIEventEnum
{
    /// <summary>A daily or cross-server task was accepted, has progressed or was handed in: its activity's marks are stale.</summary>
    public static readonly UIEvent<GameTask> ActivityTaskChanged = new(150001);

    /// <summary>Show or hide the finger at the main task.</summary>
    public static readonly UIEvent<bool> MainTaskHint = new(80004);

    /// <summary>The main task's countdown starts again.</summary>
    public static readonly UIEvent MainTaskCountdown = new(80005);

    /// <summary>The main task waits for a tap or its next change, and the finger shows. With true the player has given the hero another
    /// order, else he has a page to read.</summary>
    public static readonly UIEvent<bool> MainTaskWaits = new(150002);
}

public sealed partial class EventDeleManager
{
    /// <summary>The task's progress was reported.</summary>
    public Action<GameTask>? targetNumberChange;
}
