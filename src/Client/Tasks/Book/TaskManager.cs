namespace Willowgate;

/// <summary>The task book: the tasks that the player holds, main line first, then by id.</summary>
public sealed partial class TaskManager : RoleStore<TaskManager>
{
    const string CompletionEffect = "ui_wanchengrenwu";
    const int CompletionSound = 4006;

    readonly List<GameTask> _tasks = [];

    /// <summary>Which of the day's guild tasks is due, counted from 1.</summary>
    public int factionLoopNum { get; private set; }

    /// <summary>What `FactionProgressUpdate` was told last.</summary>
    public bool IsInGuild { get; private set; }

    static CompletedTasks Completed => CompletedTasks.instance;

    public static int Comparison(GameTask first, GameTask second) =>
        (first.taskMainType, first.taskId).CompareTo((second.taskMainType, second.taskId));

    /// <summary>After a login, and after each reconnect. A task that is still accepted stays the same
    /// object: windows and the hero hold it.</summary>
    public void Init(gs2c_init_task_list message)
    {
        Completed.Replace(message.completed_list);
        GameTask[] known = [.. _tasks];
        _tasks.Clear();
        foreach (var entry in message.accepted_list)
        {
            if (Find(entry.task_data_id) is not null || GameTask.Build(entry.task_data_id) is not { } task)
                continue;
            Report(task, entry);
            if (Array.Find(known, other => other.taskId == task.taskId) is { } same)
            {
                Report(same, entry);
                // Most targets stay met once they are. What the server has taken back begins anew.
                if (same.isComplete == task.isComplete)
                    task = same;
            }
            _tasks.Add(task);
        }
        GameTask[] gone = [.. known.Except(_tasks)];
        // The answer to a hand-in may have been lost with the connection.
        var handedIn = Array.FindAll(gone, task => IsCompleteTask(task.taskId));
        Array.ForEach(gone, static task => task.GiveUp());
        Array.ForEach(handedIn, static task => task.Completed());
        _tasks.Sort(Comparison);
        factionLoopNum = message.league_task_daily_limit;
        foreach (var task in known.Union(_tasks).ToArray())
            CheckActivityTask(task);
        Raise(TaskBroadcast.TaskListChange);
        foreach (var task in handedIn)
            UIEventManager.instance.OnEvent(UIEventEnum.TaskHandedIn, task.taskId);
    }

    static void Report(GameTask task, accept_task entry)
    {
        if (task.taskType == Task_Detail_Type.JoinFaction)
            task.Accept();
        else
            task.ProgressUpdate(entry.progress_list);
    }

    /// <summary>A new day.</summary>
    public void ReInit(gs2c_reset_task_list message)
    {
        ClearAllOfferTask(false);
        Completed.Replace(message.completed_list);
        factionLoopNum = 1;
        Raise(TaskBroadcast.TaskListChange);
    }

    public void AcceptTask(int id)
    {
        if (GameTask.Build(id) is not { } task)
            return;
        if (Find(id) is not null)
            DebugHelper.Log(DebugTypeEnum.OtherLog, $"任务id={id}({task.taskName})已经在进行中，不能重复领取");
        else
            Add(task);
        AnnounceListChange(task);
    }

    void Add(GameTask task)
    {
        _tasks.Add(task);
        task.Accept();
        _tasks.Sort(Comparison);
        if (!task.IsActivity)
            return;
        Completed.Remove(task.taskId);
        CheckActivityTask(task);
        Raise(TaskBroadcast.ActivityTaskTabRefresh);
    }

    public void ProgressUpdate(int id, int count) => ProgressUpdate(id, [new task_progess { cur_count = count }]);

    public void ProgressUpdate(int id, IReadOnlyList<task_progess> report)
    {
        if (Find(id) is not { } task)
            return;
        bool wasComplete = task.isComplete;
        task.ProgressUpdate(report);
        EventDeleManager.instance.targetNumberChange?.Invoke(task);
        if (task.isComplete != wasComplete)
            Raise(TaskBroadcast.TaskListChange);
        CheckActivityTask(task);

        // These kinds are reported at every change of guild, bag or gear.
        bool isRepeat = wasComplete
            && task.taskType is Task_Detail_Type.JoinFaction or Task_Detail_Type.TurnItemIn or Task_Detail_Type.EquipmentKit
            or Task_Detail_Type.Collection;
        if (!task.isComplete || isRepeat)
            return;
        PlayCompletion();
        // Only the story is handed in by itself, and the tracker shows few of the others. An item is still to be brought.
        if (!wasComplete && task is { RunsByItself: false, NeedsHero: false })
            UIMessageNew.AddString($"{task.taskName}：已完成，可在{(task.IsActivity ? "巅峰" : "任务")}中领取奖励");
    }

    public void CompleteTask(int id)
    {
        if (Find(id) is not { } task)
            return;
        task.Completed();
        _tasks.Remove(task);
        Completed.Add(id);
        if (task.taskSecondType == Task_Second_Type.FactionLoop)
            factionLoopNum++;
        CheckActivityTask(task);
        if (task.IsActivity)
            Raise(TaskBroadcast.ActivityTaskTabRefresh);
        AnnounceListChange(task);
    }

    public void GiveUpTask(int id)
    {
        Drop(task => task.taskId == id);
        Raise(TaskBroadcast.TaskListChange);
    }

    public void ClearAllOfferTask(bool notice)
    {
        if (Drop(IsOffer) > 0 && notice)
            Raise(TaskBroadcast.TaskListChange);
    }

    /// <summary>Returns how many were removed. They are given up, so that a window which still holds one cannot hand it in.</summary>
    int Drop(Predicate<GameTask> match)
    {
        var dropped = _tasks.FindAll(match);
        dropped.ForEach(static task => task.GiveUp());
        _tasks.RemoveAll(match);
        dropped.ForEach(CheckActivityTask);
        return dropped.Count;
    }

    public void CheckActivityTask(GameTask task)
    {
        if (!task.IsActivity)
            return;
        UIEventManager.instance.OnEvent(UIEventEnum.ActivityTaskChanged, task);
        Raise(TaskBroadcast.ActivityTaskRefresh);
    }

    /// <summary>Collections and turn-ins count the bag again; adding the change would count twice when the server's report comes
    /// first. Without an item they all do.</summary>
    public void BagItemChange(int? itemId = null)
    {
        foreach (var task in _tasks.FindAll(task => task.taskTarget.CountsItem(itemId)))
            ProgressUpdate(task.taskId, task.taskTarget is CounterTarget turnIn ? Helpers.GetPileNumber(turnIn.trunItemInId) : 0);
    }

    /// <summary>The guild calls it whenever the player's guild is set: 1 in a guild, else 0.</summary>
    public void FactionProgressUpdate(int count)
    {
        bool wasInGuild = IsInGuild;
        IsInGuild = count > 0;
        UpdateAll(Task_Detail_Type.JoinFaction, count);
        if (IsInGuild != wasInGuild)
            Raise(TaskBroadcast.TaskListChange);
    }

    public void CampProgressUpdate(int campId) => UpdateAll(Task_Detail_Type.JoinCamp, campId);

    void UpdateAll(Task_Detail_Type type, int count)
    {
        foreach (var task in _tasks.FindAll(task => task.taskType == type))
            ProgressUpdate(task.taskId, count);
    }

    static void AnnounceListChange(GameTask task)
    {
        Raise(TaskBroadcast.TaskListChange);
        if (!task.IsMain)
            Raise(TaskBroadcast.AllowGetOrComplete);
    }

    static void PlayCompletion()
    {
        if (IHeroUnit.Current.Unit is { } hero)
            IUnitEffects.Current.On(hero.Owner, CompletionEffect, EffectPlace.Plain, once: true);
        AudioPlayHelper.PlaySFX(CompletionSound);
    }

    static void Raise(TaskBroadcast what) => UITaskBroadcastEvent.instance.OnEvent(what);
}
