namespace Willowgate.PracticeServer;

/// <summary>A role's tasks and its progress in the guide. Every change is sent to the client.</summary>
public sealed class TaskBook : RoleState
{
    const double SecondsBetweenReminders = 30;

    readonly Dictionary<int, HeldTask> _held = [];
    double _remindedOfRoomAt = double.NegativeInfinity;

    public HashSet<int> Completed { get; } = [];

    public string GuideProgress { get; set; } = "@0";

    /// <summary>The role has been given its first tasks, or those of a sample role.</summary>
    internal bool HasBegun { get; set; }

    /// <summary>It hears of changes of bag and level.</summary>
    internal bool IsWatching { get; set; }

    /// <summary>A copy: the caller may change the book meanwhile.</summary>
    internal HeldTask[] Held => [.. _held.Values];

    internal HeldTask? Find(int id) => _held.GetValueOrDefault(id);

    public void SendAll()
    {
        int errandsDone = Completed.Count(static id => TasksFeature.IsErrand(TaskDefManager.data[id]));
        var list = new gs2c_init_task_list { league_task_daily_limit = errandsDone + 1 };
        list.completed_list.AddRange(Completed);
        foreach (var task in _held.Values)
        {
            var entry = new accept_task { task_data_id = task.Row.m_id };
            entry.progress_list.AddRange(task.Report());
            list.accepted_list.Add(entry);
        }
        Send(list);
    }

    /// <summary>Adds the task without a message.</summary>
    internal HeldTask Hold(TaskDef row)
    {
        var task = _held[row.m_id] = new(row);
        Completed.Remove(row.m_id);
        task.Recount(Session);
        return task;
    }

    public void Accept(TaskDef row)
    {
        var task = Hold(row);
        Send(new gs2c_accept_task { task_data_id = row.m_id });
        if (task.HasProgress)
            SendProgress(task);
    }

    internal void TakeBack(int id)
    {
        _held.Remove(id);
        Send(new gs2c_give_up_task { task_data_id = id });
    }

    internal void Drop(Func<TaskDef, bool> which)
    {
        foreach (var task in Held.Where(task => which(task.Row)))
            _held.Remove(task.Row.m_id);
    }

    /// <summary>Counts again what depends on bag, gear, level or rank.</summary>
    internal void Recount()
    {
        foreach (var task in Held.Where(task => task.Recount(Session)))
            SendProgress(task);
    }

    /// <summary>What an open task of the story needs comes again after it was stored, sold, used up or thrown away.</summary>
    internal void Resupply()
    {
        foreach (var task in Held.Where(static task => task.Row.m_type == TasksFeature.MainType && !task.IsMet))
            foreach (var need in task.Needs(Session).Where(need => need.Count > Session.CountOf(need.Id)))
            {
                string? way = FetchStored(need.Id) ? "已从仓库取回"
                    : BuyBack(need with { Count = need.Count - (int)Session.CountOf(need.Id), Bind = 1 }) ? "已按出售价格替你买回"
                    : MayRemindOfRoom() ? Bag.NoRoomIn(Bag.KindOf(need.Id))
                    : null;
                if (way is not null)
                    Session.Tip($"任务还要用到{ItemDefManager.data[need.Id].m_name}，{way}");
            }
    }

    bool MayRemindOfRoom()
    {
        if (Session.Server.Uptime < _remindedOfRoomAt + SecondsBetweenReminders)
            return false;
        _remindedOfRoomAt = Session.Server.Uptime;
        return true;
    }

    bool FetchStored(int item)
    {
        var bag = Session.Of<Bag>();
        if (bag[BagKind.Warehouse].Values.FirstOrDefault(stored => stored.item_id == item) is not { } found
            || bag.FirstFreeSlot(Bag.KindOf(item)) is not { } free)
            return false;
        bag.Put(Bag.KindOf(item), free, bag.TakeOut(BagKind.Warehouse, found.index)!, isQuiet: true);
        return true;
    }

    /// <summary>It costs what a merchant gives for it, as far as the role can pay: the story must not stop for a few coins.</summary>
    bool BuyBack(Goods goods)
    {
        if (!Session.Give(goods))
            return false;
        var row = ItemDefManager.data[goods.Id];
        Session.Of<Purse>().Gain(row.m_selltype, -(long)row.m_sellprice * goods.Count);
        return true;
    }

    internal void SendProgress(HeldTask task)
    {
        var message = new gs2c_player_task_progress_changed { task_data_id = task.Row.m_id };
        message.progress_list.AddRange(task.Report());
        Send(message);
    }

    internal Goods[] RewardsOf(TaskDef row)
    {
        string ofCareer =
            Session.Of<Role>().Career switch { 1 => row.m_zhanshiawarditems, 2 => row.m_fashiawarditems, _ => row.m_daoshiawarditems };
        return Goods.Parse($"{row.m_awardCoin};{row.m_awardItems};{ofCareer}");
    }

    /// <summary>Completes the task and gives its experience, and the other rewards if there is room for all.</summary>
    internal void Reward(TaskDef row)
    {
        _held.Remove(row.m_id);
        Completed.Add(row.m_id);
        Session.Of<Progress>().GainExperience(row.m_awardExp);
        Session.Give(RewardsOf(row));
    }
}
