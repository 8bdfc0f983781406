using static Willowgate.Task_Detail_Type;

namespace Willowgate;

/// The task at which the hero works by himself. While it is a kill task, auto-fight seeks only its monsters.
public sealed class TaskAutoProcess : RoleStore<TaskAutoProcess>
{
    public TaskAutoProcess()
    {
        Listen(() => ref EventDeleManager.instance.targetNumberChange, _ => Follow());
        Listen(UITaskBroadcastEvent.instance, TaskBroadcast.TaskListChange, Follow);
    }

    public GameTask? taskTarget { get; private set; }
    public bool enabledTask => taskTarget is not null;

    public void Start(GameTask? task)
    {
        taskTarget = task;
        AutoRealize.instance.TaskSpecies = (task?.taskTarget as KillMonster)?.species;
    }

    /// With the main task, if there is one.
    public void Start()
    {
        if (TaskManager.instance.getList is [{ IsMain: true } main, ..])
            Start(main);
    }

    public void Stop()
    {
        if (!enabledTask)
            return;
        Start(null);
        AutoPick.instance.Stop();
    }

    /// Fights for the task where the hero stands.
    public void Hunt(GameTask task)
    {
        AutoRealize.instance.Start();
        Start(task);
        MonsterManager.instance.MonsterDoNotWalkClear2();
    }

    /// Does what the task's kind asks for, once.
    public void ImplementTarget()
    {
        if (taskTarget is not { } task)
            return;
        if (task.taskType is Kill or Task_Detail_Type.Collection)
            Hunt(task);
        else if (task.taskType == Task_Detail_Type.Pick)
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

    /// The next kind of monster is due, or the work is done.
    void Follow()
    {
        if (taskTarget is { IsGoing: true } task && TaskManager.instance.Find(task.taskId) == task)
            Start(task);
        else
            Stop();
    }
}
