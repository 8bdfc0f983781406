using static Willowgate.Task_Detail_Type;

namespace Willowgate;

/// <summary>The work on a task: what its kind asks the hero to do.</summary>
public sealed class TaskAutoProcess : SingleInstance<TaskAutoProcess>
{
    static TaskUnderWay UnderWay => TaskUnderWay.instance;

    /// <summary>The task at which he works by himself.</summary>
    public GameTask? taskTarget => UnderWay.IsAtWork ? UnderWay.Task : null;
    public bool enabledTask => UnderWay.IsAtWork;

    public void Start(GameTask? task)
    {
        if (task is null)
            UnderWay.StopWork();
        else
            UnderWay.Work(task);
    }

    /// <summary>With the main task, if there is one.</summary>
    public void Start()
    {
        if (TaskManager.instance.getList is [{ IsMain: true } main, ..])
            Start(main);
    }

    public void Stop() => UnderWay.StopWork();

    /// <summary>Fights for the task where the hero stands.</summary>
    public void Hunt(GameTask task)
    {
        AutoRealize.instance.Start();
        Start(task);
        // Auto-fight does not begin while the player steers.
        if (!AutoRealize.instance.AutoFightState)
            UnderWay.GoOn();
        MonsterManager.instance.MonsterDoNotWalkClear2();
    }

    /// <summary>Does what the task's kind asks for, once.</summary>
    public void ImplementTarget()
    {
        if (taskTarget is not { } task)
            return;
        if (task.taskType is Kill or Task_Detail_Type.Collection)
            Hunt(task);
        else if (task.taskType is Task_Detail_Type.Pick or TurnItemIn)
            AutoPick.instance.Start();
        else if (task.taskType is ScenarioCopy or EquipmentKit or Upgrade)
            UITaskBroadcastEvent.instance.OnEvent(TaskBroadcast.JumpTaskRefresh, task.def.m_taskjump);
        else if (!UGuideData.instance.IsGuideIng && WindowFor(task.taskType) is { } window)
        {
            UIManager.instance.CloseAllUI();
            UIManager.instance.OpenUI(window);
        }
    }

    static string? WindowFor(Task_Detail_Type type) => type switch
    {
        LearnVoluntarySkill => "UISkill",
        StrengthenEquipment or RefineEquipment or SyntheticGem or MosaicGem => "UIForge",
        Arena => "UIArena",
        JoinFaction when !TaskManager.instance.IsInGuild => "UIGuild",
        _ => null,
    };
}
