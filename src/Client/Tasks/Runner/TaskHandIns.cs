namespace Willowgate;

/// The hand-ins that have not succeeded yet: without an answer, refused, or with a reward that does not fit into the bag.
/// They need nothing of the hero, and disturb nothing that he does.
public sealed class TaskHandIns : RoleStore<TaskHandIns>
{
    const double RetrySeconds = 6;

    sealed class HandIn(GameTask task)
    {
        public readonly GameTask Task = task;

        /// Doubled with each try.
        public double RetrySeconds = TaskHandIns.RetrySeconds;

        /// When it is sent again; not before the bag has room.
        public double Due = double.PositiveInfinity;

        public bool NeedsRoom => double.IsInfinity(Due);
    }

    readonly List<HandIn> _waiting = [];

    public TaskHandIns()
    {
        Listen(UITaskBroadcastEvent.instance, TaskBroadcast.TaskListChange, DropEnded);
        Listen(UIEventEnum.BagChanged, OnBagChanged);
    }

    /// It is repeated without the player's help.
    public bool IsWaiting(GameTask task)
    {
        foreach (var handIn in _waiting)
            if (handIn.Task == task)
                return true;
        return false;
    }

    /// False when the same request still has no answer.
    internal bool Send(GameTask task)
    {
        var handIn = Add(task);
        handIn.Due = Clock.Time + handIn.RetrySeconds;
        return TaskMsg.instance.SendCompleteTaskMsg(task);
    }

    internal void WaitForRoom(GameTask task) => Add(task);

    HandIn Add(GameTask task)
    {
        _waiting.RemoveAll(handIn => handIn.Task == task);
        var added = new HandIn(task);
        _waiting.Add(added);
        return added;
    }

    /// A new connection knows nothing of the last one's requests.
    internal void SendAgain()
    {
        foreach (var handIn in _waiting)
            if (!handIn.NeedsRoom)
                handIn.Due = Clock.Time;
    }

    /// Each frame.
    internal void Tick()
    {
        for (int i = _waiting.Count - 1; i >= 0; i--)
        {
            var handIn = _waiting[i];
            if (Clock.Time < handIn.Due)
                continue;
            if (handIn.Task.NeedsHero)
            {
                // An item has to be brought, after what he does now.
                if (TaskUnderWay.instance.TakeUp(handIn.Task))
                    _waiting.RemoveAt(i);
                continue;
            }
            handIn.RetrySeconds *= 2;
            handIn.Due = Clock.Time + handIn.RetrySeconds;
            TaskMsg.instance.SendCompleteTaskMsg(handIn.Task);
        }
    }

    void OnBagChanged()
    {
        foreach (var handIn in _waiting)
            if (handIn.NeedsRoom && !Helpers.BagIsFull(TaskRewards.Of(handIn.Task), tip: false))
                handIn.Due = Clock.Time;
    }

    void DropEnded() =>
        _waiting.RemoveAll(static handIn => !handIn.Task.CanHandIn || TaskManager.instance.Find(handIn.Task.taskId) != handIn.Task);
}
