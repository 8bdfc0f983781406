namespace Willowgate;

/// <summary>What the task book needs of the activities, which fill it in.</summary>
public sealed class TaskActivityLinks : SingleInstance<TaskActivityLinks>
{
    /// <summary>By the activity's id. An unknown one is not open.</summary>
    public Func<int, bool> IsOpen { get; set; } = static _ => false;
}

/// <summary>The services of NPCs.</summary>
public sealed partial class TaskManager
{
    const int ActivityClosedText = 70352;

    /// <summary>Walks to an NPC of this map and opens his service.</summary>
    public void GotoNpcAndOpenUI(NpcDef row) => TaskTravel.ToNpc(row, () => OpenNpcFunc(row));

    public void OpenNpcFunc(NpcDef row)
    {
        if (row.Service != NpcServices_Type.Length)
            GotoUIByNPC(row.Service, row);
    }

    /// <summary>Nothing opens while the NPC is not in sight.</summary>
    public void GotoUIByNPC(NpcServices_Type service, NpcDef row)
    {
        if (NpcManager.instance.Find(row.m_id) is not { } npc)
            return;
        NpcManager.instance.CurrentNpc = npc;
        NpcServices.Open(service, npc);
    }

    /// <summary>The running task for which the player is to talk to this NPC.</summary>
    public GameTask? TalkTaskWith(int npcId) =>
        _tasks.Find(task => task is { IsGoing: true, taskType: Task_Detail_Type.Talk } && task.endNpc == npcId);

    /// <summary>A tap on an NPC without a service. One who has nothing to do with a task greets;
    /// false when he has nothing to say.</summary>
    internal bool RunTaskAt(NpcDef npc)
    {
        switch (GetTaskListByNpc(npc.m_id))
        {
            case [] when TalkTaskWith(npc.m_id) is null && npc.m_talk.Length == 0:
                return false;
            case []:
                UINpcTalk.Open(npc);
                break;
            case [{ taskType: not Task_Detail_Type.TurnItemIn } only]:
                only.Process();
                break;
            default:
                UINpcTask.Open(npc);
                break;
        }
        return true;
    }

    /// <summary>Opens the window of the path row that the NPC names, unless the row's task or activity keeps it closed.</summary>
    internal void OpenPathOf(NpcDef npc)
    {
        var links = TaskActivityLinks.instance;
        if (GetpathDefManager.GetDataByID(npc.Path) is not { } path)
            Log.Warn($"没有对应的路径id === {npc.m_sell}");
        else if (path.m_taskID != 0 && !IsCompleteTask(path.m_taskID))
            UnlockFunctionManager.ShowTaskNeeded(path.m_taskID);
        else if (path.m_activityID != 0 && !links.IsOpen(path.m_activityID))
            UIHelper.ShowHintOnlyOK(Helpers.Language(ActivityClosedText));
        else if (path.m_uIName == RewardHallLink.Window)
            RewardHallLink.instance.Open(0);
        else if (UIManager.instance.OpenUI(path.m_uIName) is { } window)
        {
            (window as UINpc)?.SetNPCData(npc);
            if (path.m_command.Length > 0)
                window.SetCommand(path.m_command);
        }
    }
}
