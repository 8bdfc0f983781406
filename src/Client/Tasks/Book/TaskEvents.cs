namespace Willowgate;

public enum TaskBroadcast
{
    Show, Hide, TaskListChange, NpcOnClick, AllowGetOrComplete, CloseTurnItemIn, TurnItemInOpenBag, TurnItemInSelect, JumpTaskRefresh,
    JumpTaskItemOnClick, ActivityTaskRefresh, ActivityTaskTabRefresh, Offer_Show, Offer_Refresh, Offer_Spend, Offer_Receive,
    Offer_TaskNumber,
}

/// The bus of the task windows.
public sealed class UITaskBroadcastEvent : EventControler<TaskBroadcast>
{
    public static UITaskBroadcastEvent instance => SingleInstance<UITaskBroadcastEvent>.instance;
}

public static partial class UIEventEnum
{
    /// A daily or cross-server task was accepted, has progressed or was handed in: its activity's marks are stale.
    public static readonly UIEvent<GameTask> ActivityTaskChanged = new(150001);

    /// Show or hide the finger at the main task.
    public static readonly UIEvent<bool> MainTaskHint = new(80004);

    /// The main task's countdown starts again.
    public static readonly UIEvent MainTaskCountdown = new(80005);

    /// The main task waits for a tap or its next change, and the finger shows. With true the player has given the hero another order, else
    /// he has a page to read.
    public static readonly UIEvent<bool> MainTaskWaits = new(150002);
}

public sealed partial class EventDeleManager
{
    /// The task's progress was reported.
    public Action<GameTask>? targetNumberChange;
}
