namespace Willowgate;

/// <summary>Activities that stand for daily tasks. The `m_conditionDes` of their prizes holds task ids,
/// and the tasks give the rewards.</summary>
static class TaskActivities
{
    public static ActivityDataBase Make(ActivityDef def)
    {
        var record = new RewardUsualActivityDataBase(def, MakePrize) { state = ActivityState_Type.Open };
        return record.prize.Count > 0 ? record : throw new FormatException("A task activity needs a prize.");
    }

    /// <summary>Its `Args` are two task ids: the second must be held, and the first must not be held unfinished.</summary>
    public static bool IsListed(ActivityDataBase record)
    {
        if (ActivityIds.IsUngatedTask(record.id))
            return true;
        var tasks = TaskManager.instance;
        return record is RewardUsualActivityDataBase && Cells.Numbers(record.Args) is [[var before], [var own], ..]
            && Helpers.instance.ActivittyTimesOpen(record)
            && (tasks.GetActivityTask(before) is null || tasks.IsCompleteTask(before)) && tasks.GetActivityTask(own) is not null;
    }

    public static void CheckAll()
    {
        using var changes = ActivityChanges.Gather();
        ActivityManager.instance.Check(Activity_Type.WangZheDianFeng1);
        ActivityManager.instance.Check(Activity_Type.WangZheDianFeng2);
    }

    public static void CheckFinished(RewardActivityDataBase record)
    {
        Helpers.instance.ActivittyTimesOpen(record);
        record.overIcon = ActivityIds.IsUngatedTask(record.id) && IsOver(record);
        record.StateChange();
    }

    public static bool HasCompleteTask(RewardActivityDataBase record) =>
        !IsOver(record)
            && TasksOf(record.GetActivityPrizeData(1)!).Any(static id => TaskManager.instance.GetActivityTask(id) is { isComplete: true });

    public static int[] TasksOf(PrizeData prize) => ActivityTexts.Numbers(prize.m_conditionDesDef);

    /// <summary>The first of the prize's tasks that the player holds.</summary>
    public static GameTask? HeldTask(PrizeData prize) =>
        TasksOf(prize).Select(TaskManager.instance.GetActivityTask).FirstOrDefault(static task => task is not null);

    /// <summary>The server sends no state for these prizes: it follows from their tasks.</summary>
    public static ActivityPrizeState_Type StateOf(PrizeData prize) => HeldTask(prize) switch
    {
        { CanHandIn: true } => ActivityPrizeState_Type.Can,
        null when TasksOf(prize).Any(TaskManager.instance.IsCompleteTask) => ActivityPrizeState_Type.Yet,
        _ => ActivityPrizeState_Type.Not,
    };

    /// <summary>Runs the prize's task or hands it in. All pages close when the hero has to go somewhere.</summary>
    public static void Process(PrizeData prize)
    {
        if (HeldTask(prize) is not { } task)
            return;
        if (task.IsGoing || task.taskType == Task_Detail_Type.TurnItemIn)
            UIManager.instance.CloseAllUI();
        Helpers.ActivityTaskProcess(task);
    }

    static bool IsOver(RewardActivityDataBase record) =>
        TasksOf(record.GetActivityPrizeData(1)!) is [var first, ..] && TaskManager.instance.isGetActivityOverTask(first);

    static PrizeData MakePrize(int id, int index)
    {
        var prize = new PrizeData(ActivityPrizeDefManager.GetDataByID(id) ?? new(), index);
        prize.conditionDes =
            string.Join("、", TasksOf(prize).Select(static task => ActivityTexts.Raw(TaskDefManager.GetDataByID(task)?.m_taskName ?? 0)));
        return prize;
    }
}
