namespace Willowgate;

/// <summary>The task window: a tab for each kind of task.</summary>
[Window(FullScreen = true)]
public sealed class UITask : UIPanelBase<TaskPanel, UIDataInfoBase>;

public sealed partial class EventDeleManager
{
    /// <summary>A tab of the task window was clicked.</summary>
    public Action<TaskButton>? taskButtonEvent;

    /// <summary>A row of the task window was clicked; for scripts.</summary>
    public Action<TaskItem>? taskItemEvent;
}

public sealed class TaskPanel : UIPanelControl
{
    [Field] TaskIllustrate m_illustrate = null!;
    [Field] TaskButton firstTab = null!;

    TaskButton? _selected;

    protected override void OnEnabled() => Listen(() => ref EventDeleManager.instance.taskButtonEvent, TaskTypeButtonOnClick);

    public override void Show()
    {
        _selected = null;
        TaskTypeButtonOnClick(firstTab);
        UITaskBroadcastEvent.instance.OnEvent(TaskBroadcast.Show);
    }

    public override void Hide() => UITaskBroadcastEvent.instance.OnEvent(TaskBroadcast.Hide);

    void TaskTypeButtonOnClick(TaskButton tab)
    {
        if (tab == _selected)
            return;
        _selected = tab;
        tab.Owner.Get<Toggle>()!.Value = true;
        m_illustrate.TaskTypeOnSwitch(tab.type);
    }
}

/// <summary>A tab of the task window.</summary>
public sealed class TaskButton : Component
{
    /// <summary>The mark type of the tasks that it lists.</summary>
    public Task_Second_Type type = Task_Second_Type.FactionLoop;

    void ButtonOnClick() => EventDeleManager.instance.taskButtonEvent?.Invoke(this);
}

/// <summary>The tasks of one tab and the chosen one's detail; for guild and bounty tasks that cannot be had, an explanation.</summary>
public sealed class TaskIllustrate : Component
{
    const int GuildText = 930207, BountyText = 930205, NoGuildText = 930252, LevelText = 930251, NoTaskText = 70320;
    const int ClaimText = 80034, GoText = 10021;

    [Field] SceneObject m_type1 = null!;
    [Field] SceneObject m_type1_show = null!;
    [Field] SceneObject m_type1_hide = null!;
    [Field] SceneObject m_type2 = null!;
    [Field] TaskItem row = null!;
    [Field] ScrollView listScroll = null!;
    [Field] Label detailName = null!;
    [Field] Label detailStory = null!;
    [Field] Label detailGoal = null!;
    [Field] ItemCell reward = null!;
    [Field] Label routeText = null!;
    [Field] Label m_taskContent = null!;
    [Field] Label m_tips = null!;
    [Field] SceneObject m_offerTips = null!;
    [Field] Label m_factionLoop = null!;

    Task_Second_Type m_type = Task_Second_Type.NoramlMain;
    GameTask? m_data;

    protected override void OnEnabled()
    {
        Listen(() => ref EventDeleManager.instance.targetNumberChange, _ => Draw());
        Listen(UITaskBroadcastEvent.instance, TaskBroadcast.TaskListChange, Draw);
        Listen(UIEventEnum.HeroLevel, _ => Draw());
    }

    public void TaskTypeOnSwitch(Task_Second_Type type)
    {
        m_type = type;
        m_data = null;
        listScroll.ToStart();
        Draw();
    }

    internal void Choose(TaskItem chosen)
    {
        m_data = chosen.task;
        Draw();
    }

    void Draw()
    {
        var tasks = TaskManager.instance.getList.FindAll(task => task.taskMarkType == m_type);
        int obstacle = Obstacle(tasks.Count);
        m_type1.Active = obstacle == 0;
        m_type2.Active = obstacle != 0;
        if (obstacle != 0)
        {
            m_taskContent.Text = Helpers.Language(m_type == Task_Second_Type.Offer ? BountyText : GuildText).Replace("/n", "\n");
            m_tips.Text = string.Format(Helpers.Language(obstacle), LeastBountyLevel);
            return;
        }
        m_data = tasks.Find(task => task == m_data) ?? tasks.FirstOrDefault();
        m_type1_show.Active = m_data is not null;
        m_type1_show.Subject = m_data;
        m_type1_hide.Active = m_data is null;
        Rows.Fill(row, tasks, (row, task) => row.Init(task, task == m_data));
        if (m_data is not null)
            DrawDetail(m_data);
    }

    static int LeastBountyLevel => GlobalVariableDefManager.GetDataByID(1)?.m_xstask_minlevel ?? 0;

    /// <summary>The text that says why this tab shows no list; 0 when it does.</summary>
    int Obstacle(int taskCount) => m_type switch
    {
        Task_Second_Type.FactionLoop when !TaskManager.instance.IsInGuild => NoGuildText,
        Task_Second_Type.Offer when Helpers.level < LeastBountyLevel => LevelText,
        Task_Second_Type.FactionLoop or Task_Second_Type.Offer when taskCount == 0 => NoTaskText,
        _ => 0,
    };

    void DrawDetail(GameTask task)
    {
        detailName.Text = task.taskName;
        detailStory.Text = string.Join('\n', task.startNpcTalk).Replace("/n", "\n");
        detailGoal.Text = task.taskDescription + Markup.Strip(task.taskTarget.GetTargetStr());
        TaskRewards.Fill(reward, TaskRewards.Listed(task));
        routeText.Text = Helpers.Language(task.CanHandIn && !task.NeedsHero ? ClaimText : GoText);
        m_offerTips.Active = m_type == Task_Second_Type.Offer;
        m_factionLoop.Text = m_type == Task_Second_Type.FactionLoop ? TaskNpc.GuildLoopLine : "";
    }

    /// <summary>The window closes unless the task is only handed in: the player wants to see where the hero goes.</summary>
    void AutoRouteOnClick()
    {
        if (m_data is not { } task)
            return;
        if (task.IsGoing || task.taskType == Task_Detail_Type.TurnItemIn)
            UIManager.instance.CloseWindowOf(Owner);
        task.Process();
    }
}

/// <summary>One row of the task window.</summary>
public sealed class TaskItem : Component
{
    const int GoingText = 11103, CanGetText = 11104, ReadyText = 11105;

    [Field] Label m_taskName = null!;
    [Field] Label m_taskContent = null!;
    [Field] Label m_accessState = null!;
    [Field] SceneObject m_effect = null!;

    [Own] public GameTask? task { get; private set; }

    public void Init(GameTask shown, bool isChosen)
    {
        task = shown;
        m_effect.Active = isChosen;
        m_taskName.Text = shown.taskName;
        m_taskContent.Text = shown.taskDescription + Progress(shown);
        m_accessState.Text = Helpers.Language(shown.CanHandIn ? ReadyText : shown.IsGoing ? GoingText : CanGetText);
    }

    static string Progress(GameTask task)
    {
        var target = task.taskTarget;
        string? numbers = task.taskType switch
        {
            Task_Detail_Type.TurnItemIn => $"*{target.Count()}",
            Task_Detail_Type.EquipmentKit or Task_Detail_Type.Kill or Task_Detail_Type.Collection or Task_Detail_Type.Pick
                or Task_Detail_Type.Upgrade =>
                $"{target.Number()}/{target.Count()}",
            _ => null,
        };
        return numbers is null ? "" : $"  [0f89e8]{target.Target()}[-] [{(task.CanHandIn ? "09e127" : "d71212")}]{numbers}[-] ";
    }

    void ButtonOnClick()
    {
        Owner.Above<TaskIllustrate>()!.Choose(this);
        EventDeleManager.instance.taskItemEvent?.Invoke(this);
    }
}
