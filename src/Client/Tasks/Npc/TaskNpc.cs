namespace Willowgate;

/// <summary>The tasks that can be handed in to an NPC.</summary>
[Window(FullScreen = true)]
public sealed class UINpcTask : UINpc
{
    /// <summary>With a task, its detail shows at once.</summary>
    public static void Open(NpcDef npc, GameTask? task = null)
    {
        TaskNpc.g_data = task ?? TaskNpc.g_data;
        UIManager.instance.OpenUI<UINpcTask>().SetNPCData(npc);
    }

    protected override void ShowNpc(NpcDef row) => UITaskBroadcastEvent.instance.OnEvent(TaskBroadcast.NpcOnClick, row.m_id);
}

public sealed partial class EventDeleManager
{
    /// <summary>A row of the NPC's task list was clicked.</summary>
    public Action<GameTask>? npcTaskItemOnClick;
}

/// <summary>The NPC's talk with the list of his tasks, or one task with its rewards.</summary>
public sealed class TaskNpc : UIPanelControl
{
    const int RowCount = 5;
    const int ClaimText = 80034, TurnInText = 920505, GuildLoopText = 920306;
    const int BountyWaitsText = 920515, BountyRunsText = 920516, NoBountyText = 920518;

    [Field] Label npcName = null!;
    [Field] Sprite head = null!;
    [Field] Label m_talk = null!;
    [Field] SceneObject m_taskList = null!;
    [Field] TaskNpcItem row = null!;
    [Field] SceneObject empty = null!;
    [Field] SceneObject m_specificTask = null!;
    [Field] Label taskName = null!;
    [Field] ItemCell reward = null!;
    [Field] Label m_receiveAwardText = null!;
    [Field] Label m_factionLoop = null!;
    [Field] TurnInPanel m_turnItemInObj = null!;

    int m_npcId;
    GameTask? m_data;

    /// <summary>Its answer may come after the bag's change, which has closed the detail.</summary>
    GameTask? _handedIn;

    /// <summary>The task whose detail opens at the next refresh.</summary>
    public static GameTask? g_data { get; set; }

    /// <summary>"3/10", for the guild's tasks.</summary>
    public static string GuildLoopLine =>
        string.Format(Helpers.Language(GuildLoopText), TaskManager.instance.factionLoopNum,
            GlobalVariableDefManager.GetDataByID(1)?.m_faction_loop_num);

    static int BountyText => TaskManager.instance.offer switch
    {
        [] => NoBountyText,
        var offers => offers.Exists(static task => task.IsGoing || task.CanHandIn) ? BountyRunsText : BountyWaitsText,
    };

    bool NeedsItem => m_data?.taskType == Task_Detail_Type.TurnItemIn && m_turnItemInObj.ConfirmedItem is null;

    protected override void OnEnabled()
    {
        var bus = UITaskBroadcastEvent.instance;
        Listen(bus, TaskBroadcast.NpcOnClick, Refresh);
        Listen(bus, TaskBroadcast.TaskListChange, AllowGetOrComplete);
        Listen(bus, TaskBroadcast.CloseTurnItemIn, m_turnItemInObj.Close);
        Listen(() => ref EventDeleManager.instance.npcTaskItemOnClick, NpcTaskItemOnClick);
    }

    public void Refresh(int npcId)
    {
        m_npcId = npcId;
        _handedIn = null;
        var pending = g_data;
        g_data = null;
        TaskList();
        if (pending is not null && TaskManager.instance.GetTaskListByNpc(npcId).Contains(pending))
            NpcTaskItemOnClick(pending);
    }

    /// <summary>The detail stays only while its task can be handed in, and the window only while the NPC takes another one.</summary>
    void AllowGetOrComplete()
    {
        if (m_data is not { CanHandIn: true })
            TaskList();
        if (_handedIn is { taskState: TaskState.TaskYetComplete })
            RedrawLate(CloseIfDone);
    }

    void CloseIfDone()
    {
        _handedIn = null;
        if (empty.Active)
            CloseUI();
    }

    void TaskList()
    {
        var npc = NpcDefManager.GetDataByID(m_npcId);
        var tasks = TaskManager.instance.GetTaskListByNpc(m_npcId);
        ShowDetail(null);
        npcName.Text = npc?.m_name ?? "";
        head.Picture = npc?.m_npchead ?? "";
        m_talk.Text = npc?.Service == NpcServices_Type.Npc_OfferTask
            ? Helpers.Language(BountyText)
            : (npc?.m_talk ?? "").Replace("/n", "\n");
        Rows.Fill(row, [.. tasks.Take(RowCount)], static (row, task) => row.Init(task));
        empty.Active = tasks.Count == 0;
    }

    void NpcTaskItemOnClick(GameTask task)
    {
        ShowDetail(task);
        taskName.Text = task.taskName;
        TaskRewards.Fill(reward, TaskRewards.Listed(task));
        m_factionLoop.Text = task.taskSecondType == Task_Second_Type.FactionLoop ? GuildLoopLine : "";
        DrawButton();
    }

    void ShowDetail(GameTask? task)
    {
        m_data = task;
        m_taskList.Active = task is null;
        m_specificTask.Active = task is not null;
        m_turnItemInObj.Reset();
    }

    /// <summary>He asks for the item, and gives thanks once he has it.</summary>
    void DrawButton()
    {
        if (m_data is { } task)
            m_talk.Text = (NeedsItem ? task.startNpcTalk : task.endNpcTalk)[0].Replace("/n", "\n");
        m_receiveAwardText.Text = Helpers.Language(NeedsItem ? TurnInText : ClaimText);
    }

    void ReceiveAwardOnClick()
    {
        if (NeedsItem)
            m_turnItemInObj.Open(((CounterTarget)m_data!.taskTarget).trunItemInId, DrawButton);
        else if (m_data?.ReceiveAwardOnClick(m_turnItemInObj.ConfirmedItem) == true)
            _handedIn = m_data;
    }
}

/// <summary>One task in an NPC's list.</summary>
public sealed class TaskNpcItem : Component
{
    const int NameText = 11114, DailyNameText = 11115, ReadyText = 11116, DailyReadyText = 11117, GoingText = 11118, DailyGoingText = 11119;

    [Field] Label m_name = null!;
    [Field] Label m_state = null!;

    [Own] public GameTask? data { get; private set; }

    public void Init(GameTask task)
    {
        data = task;
        bool isDaily = task.taskMainType == Task_Type.Daily;
        m_name.Text = string.Format(Helpers.Language(isDaily ? DailyNameText : NameText), task.taskName);
        m_state.Text = Helpers.Language(task.CanHandIn ? (isDaily ? DailyReadyText : ReadyText) : (isDaily ? DailyGoingText : GoingText));
    }

    void ButtonOnClick()
    {
        if (data is { } task)
            EventDeleManager.instance.npcTaskItemOnClick?.Invoke(task);
    }
}
