namespace Willowgate;

/// <summary>One item reward of a task.</summary>
public sealed record TaskAward(int itemId, int number)
{
    /// <summary>Only entries of four fields whose fourth is 0 are rewards of this list.</summary>
    public static List<TaskAward> Build(string items) =>
    [
        .. items.Split(';').Select(entry => entry.Split(','))
            .Where(fields => fields is [_, _, _, "0"])
            .Select(fields => new TaskAward(TaskTarget.NumberIn(fields[0]), TaskTarget.NumberIn(fields[1]))),
    ];
}

/// <summary>A task that the player holds: its row, its state and its progress.</summary>
public sealed partial class GameTask
{
    GameTask(TaskDef row)
    {
        def = row;
        lastTaskId = Ids(row.m_prevId);
        nextTaskId = Ids(row.m_nextId);
        taskTarget = TaskTarget.Build(row);
        taskReward = TaskAward.Build(row.m_awardItems);
        target = ParsePath(row.m_path);
        TargetMaps = Ids(row.m_map_target);
    }

    public TaskDef def { get; }
    public int taskId => def.m_id;
    public string taskName => Text(def.m_taskName);
    public string taskDescription => Text(def.m_simpleDes);
    public Task_Type taskMainType => (Task_Type)def.m_type;
    public Task_Detail_Type taskType => (Task_Detail_Type)def.m_detailType;
    public Task_Second_Type taskSecondType => (Task_Second_Type)def.m_secondType;
    public Task_Second_Type taskMarkType => (Task_Second_Type)def.m_markType;
    public IReadOnlyList<int> lastTaskId { get; }
    public IReadOnlyList<int> nextTaskId { get; }
    public int minLevelLimit => def.m_minLevel;
    public int maxLevelLimit => def.m_maxLevel;
    public int startNpc => def.m_startNpc;
    public int endNpc => def.m_endNpc;
    public int rewardExp => def.m_awardExp;
    public bool guide => def.m_guide > 0;
    public TaskTarget taskTarget { get; }
    public IReadOnlyList<TaskAward> taskReward { get; }

    /// <summary>The lines of the talk that begins it; at least one.</summary>
    public string[] startNpcTalk => Talk(def.m_startNpcTalk).Split(';');

    /// <summary>The lines of the talk that ends it; at least one.</summary>
    public string[] endNpcTalk => Talk(def.m_endNpcTalk).Split(';');

    /// <summary>Where the task is done; null when the row names no single place.</summary>
    public TaskPath? target { get; }

    /// <summary>That NPC's row places him near `target`.</summary>
    internal bool IsDoneBeside(int npcId) => NpcDefManager.GetDataByID(npcId)?.Place is var (map, cell)
        && target is { } place && place.transferId == map && ClickCheck.IsWithin(place.position, cell, NearGoal);

    /// <summary>The maps on which it is done anywhere, by fighting.</summary>
    public IReadOnlyList<int> TargetMaps { get; }

    public TaskState taskState { get; set; } = TaskState.TaskGoing;

    /// <summary>The target was met at the last update.</summary>
    public bool isComplete { get; private set; }

    public bool IsGoing => taskState == TaskState.TaskGoing;
    public bool CanHandIn => taskState == TaskState.TaskCanComplete;
    public bool IsMain => taskMainType == Task_Type.Main;

    /// <summary>The story goes on with it without a tap.</summary>
    internal bool RunsByItself => IsMain && def.m_zidong != 1;

    /// <summary>It belongs to an activity, and not into the tracker.</summary>
    public bool IsActivity => taskMainType is Task_Type.Daily or Task_Type.CrossServerBoss;

    /// <summary>Null, and one log line, for an id without a row.</summary>
    public static GameTask? Build(int id)
    {
        if (TaskDefManager.GetDataByID(id) is { } row)
            return new(row);
        Log.Warn($"任务id={id}在配置表中未找到");
        return null;
    }

    public static GameTask Build(TaskDef row) => new(row);

    public void SetTaskState(TaskState state) => taskState = state;

    /// <summary>Takes what the player has or is already as the first progress.</summary>
    public void Accept()
    {
        taskTarget.ProgressUpdate();
        taskState = TaskState.TaskGoing;
        TakeCompletion();
    }

    public void ProgressUpdate(int count)
    {
        taskTarget.ProgressUpdate(count);
        TakeCompletion();
    }

    public void ProgressUpdate(IReadOnlyList<task_progess> report)
    {
        taskTarget.ProgressUpdate(report);
        TakeCompletion();
    }

    public void GiveUp()
    {
        taskState = TaskState.TaskCanGet;
        taskTarget.Reset();
    }

    public void Completed() => taskState = TaskState.TaskYetComplete;

    public void Reset()
    {
        taskState = TaskState.TaskGoing;
        taskTarget.Reset();
    }

    void TakeCompletion()
    {
        isComplete = taskTarget.isComplete;
        if (isComplete)
            taskState = TaskState.TaskCanComplete;
        else if (CanHandIn && taskType is Task_Detail_Type.TurnItemIn or Task_Detail_Type.EquipmentKit)
            taskState = TaskState.TaskGoing;
    }

    static string Text(int id) => id == 0 ? "" : Helpers.Language(id);

    /// <summary>A talk column holds a text, or an NPC whose own talk then serves.</summary>
    static string Talk(int id) => NpcDefManager.GetDataByID(id)?.m_talk ?? Text(id);

    static int[] Ids(string list) => [.. list.Split(';').Where(piece => int.TryParse(piece, out _)).Select(int.Parse)];

    /// <summary>"map,x,z" or "map,x,y,z". Cell (0, 0) is no place.</summary>
    static TaskPath? ParsePath(string path)
    {
        if (path.Contains(';') || path.Split(',') is not { Length: 3 or 4 } fields)
            return null;
        var cell = new Cell(Coordinate(fields[1]), Coordinate(fields[^1]));
        return cell == default ? null : new(TaskTarget.NumberIn(fields[0]), cell);

        static int Coordinate(string text) => float.TryParse(text, out float value) ? (int)value : 0;
    }
}
