namespace Willowgate;

public sealed partial class TaskManager
{
    /// <summary>The tasks of the tracker and the task window, as a new list.</summary>
    public List<GameTask> getList => _tasks.FindAll(static task => !task.IsActivity);

    /// <summary>The tasks of activities, as a new list.</summary>
    public List<GameTask> activityList => _tasks.FindAll(static task => task.IsActivity);

    /// <summary>The bounty tasks, as a new list.</summary>
    public List<GameTask> offer => _tasks.FindAll(IsOffer);
    public bool isGetOffer => _tasks.Exists(IsOffer);

    public GameTask? Find(int id) => _tasks.Find(task => task.taskId == id);

    public GameTask? GetActivityTask(int id) => Find(id) is { IsActivity: true } task ? task : null;

    /// <summary>A task that is neither held nor completed counts as over too.</summary>
    public bool isGetActivityOverTask(int id) => id != 0 && (IsCompleteTask(id) || Find(id) is null);

    public bool IsCompleteTask(int id) => Completed.Contains(id);

    /// <summary>The tasks that can be handed in to this NPC.</summary>
    public List<GameTask> GetTaskListByNpc(int npcId) => _tasks.FindAll(task => task.endNpc == npcId && task.CanHandIn);

    public NPC_State_Type GetNpcState(int npcId) => GetTaskListByNpc(npcId) switch
    {
        [] => NPC_State_Type.None,
        [{ taskMainType: Task_Type.Daily }, ..] => NPC_State_Type.Daily_Completed,
        _ => NPC_State_Type.MainFeeder_Completed,
    };

    /// <summary>The first unfinished task that gathers at this NPC.</summary>
    public GameTask? IsExistYetTaskWithPick(int npcId) => _tasks.Find(task => task.taskTarget is Pick { isComplete: false } pick
        ? pick.ojectId.Contains(npcId)
        : task is { IsGoing: true, taskType: Task_Detail_Type.TurnItemIn } && task.IsDoneBeside(npcId));

    public bool IsCanGet(GameTask? task)
    {
        if (task is null)
            return false;
        int level = Helpers.level;
        if (level >= task.minLevelLimit && (task.maxLevelLimit == 0 || level <= task.maxLevelLimit))
            return FrontTaskIsComplete(task);
        DebugHelper.LogWarning(DebugTypeEnum.OtherLog, $"任务id={task.taskId},当前等级:{level}");
        return false;
    }

    /// <summary>Any one of the previous tasks will do.</summary>
    public bool FrontTaskIsComplete(GameTask? task) =>
        task is not null && (task.lastTaskId.Count == 0 || task.lastTaskId.Any(IsCompleteTask));

    public void ParseTaskList(TaskState state, List<GameTask> main, List<GameTask> feeder, List<GameTask> daily)
    {
        if (state != TaskState.TaskGoing)
            return;
        main.AddRange(_tasks.Where(task => task.IsMain));
        feeder.AddRange(_tasks.Where(task => task.taskMainType == Task_Type.Feeder));
        daily.AddRange(_tasks.Where(task => task.taskMainType == Task_Type.Daily));
    }

    static bool IsOffer(GameTask task) => task.taskSecondType == Task_Second_Type.Offer;
}
