namespace Willowgate;

/// <summary>The hand-ins that have not succeeded yet: without an answer, refused, or with a reward that does not fit into the bag. They
/// disturb nothing that the hero does; only an item to be brought needs him afterwards.</summary>
public sealed class TaskHandIns : RoleStore<TaskHandIns>
{
    const double RetrySeconds = 6;

    sealed class HandIn(GameTask task)
    {
        public readonly GameTask Task = task;

        /// <summary>Doubled with each try.</summary>
        public double RetrySeconds = TaskHandIns.RetrySeconds;

        /// <summary>When it is sent again; not before the bag has room.</summary>
        public double Due = double.PositiveInfinity;

        /// <summary>The server has refused it for want of a cell in that bag, which had so many.</summary>
        public (ITEM_TYPE Kind, int FreeCells)? Lack;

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
    static int FreeCells(ITEM_TYPE kind) => ItemManager.instance.CurGridNum - ItemManager.instance.ItemCount(kind);

    /// <summary>It is repeated without the player's help.</summary>
    public bool IsWaiting(GameTask task) => Find(task) is { NeedsRoom: false };

    /// <summary>Its reward does not fit into the bag.</summary>
    internal bool NeedsRoom(GameTask task) => Find(task) is { NeedsRoom: true };

    HandIn? Find(GameTask task)
    {
        foreach (var handIn in _waiting)
            if (handIn.Task == task)
                return handIn;
        return null;
    }

    /// <summary>`item` is what a turn-in gives. False when the bag is full or an answer is still awaited. Whoever tries it
    /// again with a full bag is led there.</summary>
    internal bool Send(GameTask task, Item? item)
    {
        bool wasTold = NeedsRoom(task);
        _waiting.RemoveAll(handIn => handIn.Task == task);
        bool isBagFull = IsBagFull(task, tip: true);
        if (wasTold)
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

    /// <summary>The server may have wanted a new cell where the client saw room on a stack.</summary>
    internal void OnRefused(GameTask task)
    {
        if (Find(task) is not { } handIn || FullBagFor(task) is not { } kind)
            return;
        ItemManager.instance.RemindOfFullBag(kind);
        (handIn.Due, handIn.Lack) = (double.PositiveInfinity, (kind, FreeCells(kind)));
    }

    /// <summary>The kind of rewards for which too few cells are free if none goes onto a stack.</summary>
    static ITEM_TYPE? FullBagFor(GameTask task) => TaskRewards.Of(task)
        .Where(static reward => reward.def is { m_put_in_bag: 1 })
        .GroupBy(static reward => reward.def!.m_type == (int)ITEM_TYPE.EQUIP_ITEM ? ITEM_TYPE.EQUIP_ITEM : ITEM_TYPE.NORMAL_ITEM)
        .FirstOrDefault(static items => FreeCells(items.Key) < items.Count())?.Key;

    /// <summary>Each frame.</summary>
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

    void OnBagChanged()
    {
        int usedBefore = _usedCells;
        _usedCells = UsedCells;
        foreach (var handIn in _waiting)
            if (handIn.NeedsRoom && (handIn.Lack is var (kind, free) ? FreeCells(kind) > free : !IsBagFull(handIn.Task, tip: false)))
                handIn.Due = Clock.Time;
            else if (!handIn.NeedsRoom && _usedCells < usedBefore)
                handIn.Due = Math.Min(handIn.Due, Clock.Time + RetrySeconds);
    }

    /// <summary>The player wants the hero elsewhere than at the NPC.</summary>
    internal void DropTurnIns() => _waiting.RemoveAll(static handIn => handIn.Task.NeedsHero);

    void DropEnded() =>
        _waiting.RemoveAll(static handIn => !handIn.Task.CanHandIn || TaskManager.instance.Find(handIn.Task.taskId) != handIn.Task);
}
