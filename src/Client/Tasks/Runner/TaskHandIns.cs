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
    int _usedCells = UsedCells;

    public TaskHandIns()
    {
        Listen(UITaskBroadcastEvent.instance, TaskBroadcast.TaskListChange, DropEnded);
        Listen(UIEventEnum.BagChanged, OnBagChanged);
    }

    static int UsedCells => ItemManager.instance.Equipment.UsedCells + ItemManager.instance.Materials.UsedCells;

    /// It is repeated without the player's help.
    public bool IsWaiting(GameTask task) => Find(task) is { NeedsRoom: false };

    /// Its reward does not fit into the bag.
    internal bool NeedsRoom(GameTask task) => Find(task) is { NeedsRoom: true };

    HandIn? Find(GameTask task)
    {
        foreach (var handIn in _waiting)
            if (handIn.Task == task)
                return handIn;
        return null;
    }

    /// `item` is what a turn-in gives. False when the bag is full or an answer is still awaited. Whoever tries it again with a full bag is
    /// led there.
    internal bool Send(GameTask task, Item? item)
    {
        bool wasTold = NeedsRoom(task);
        _waiting.RemoveAll(handIn => handIn.Task == task);
        bool isBagFull = IsBagFull(task, tip: true);
        if (isBagFull && wasTold)
            UIManager.instance.OpenUI<UIPlayerBag>();
        if (!isBagFull && item is not null)
            return TaskMsg.instance.SendTurnInTaskMsg(task, item);
        var added = new HandIn(task);
        _waiting.Add(added);
        return !isBagFull && Send(added);
    }

    static bool Send(HandIn handIn)
    {
        handIn.Due = Clock.Time + handIn.RetrySeconds;
        handIn.RetrySeconds *= 2;
        return TaskMsg.instance.SendCompleteTaskMsg(handIn.Task);
    }

    static bool IsBagFull(GameTask task, bool tip) => Helpers.BagIsFull(TaskRewards.Of(task), tip);

    /// Each frame.
    internal void Tick()
    {
        if (ClientSession.IsRestoring)
            return;
        for (int i = _waiting.Count - 1; i >= 0; i--)
        {
            var handIn = _waiting[i];
            if (Clock.Time < handIn.Due)
                continue;
            if (!handIn.Task.NeedsHero)
            {
                if (IsBagFull(handIn.Task, tip: true))
                    handIn.Due = double.PositiveInfinity;
                else
                    Send(handIn);
            }
            // An item has to be brought, after what he does now.
            else if (TaskUnderWay.instance.TakeUp(handIn.Task))
                _waiting.RemoveAt(i);
        }
    }

    /// The server may have wanted a new cell where the client saw room on a stack.
    void OnBagChanged()
    {
        int usedBefore = _usedCells;
        _usedCells = UsedCells;
        foreach (var handIn in _waiting)
            if (handIn.NeedsRoom && !IsBagFull(handIn.Task, tip: false))
                handIn.Due = Clock.Time;
            else if (!handIn.NeedsRoom && _usedCells < usedBefore)
                handIn.Due = Math.Min(handIn.Due, Clock.Time + RetrySeconds);
    }

    /// The player wants the hero elsewhere than at the NPC.
    internal void DropTurnIns() => _waiting.RemoveAll(static handIn => handIn.Task.NeedsHero);

    void DropEnded() =>
        _waiting.RemoveAll(static handIn => !handIn.Task.CanHandIn || TaskManager.instance.Find(handIn.Task.taskId) != handIn.Task);
}
