namespace Willowgate;

/// What the hero does for a task when the player activates it.
public sealed partial class GameTask
{
    /// The `UseType` of a teleport that is made for a task.
    public const int TeleportReason = 4;

    const float GatherRange = 6;

    /// The task that was activated last, until `Keep` has gone on with it after a teleport.
    public static GameTask? g_data { get; set; }

    /// A teleport for the pending task has landed.
    public static bool startUseFlyshoes { get; set; }

    /// The hero has reached the goal and not left it since. Standing there does nothing further.
    internal bool HasArrived { get; set; }

    static int CurrentMap => GameGlobalData.instance.mapData.m_mapID;

    public void Process()
    {
        MakePending();
        if (IsGoing)
            Pursue();
        else if (!CanHandIn)
            return;
        else if (taskType is Task_Detail_Type.TaskStart or Task_Detail_Type.TaskOver)
            UIManager.instance.OpenUI<UITaskState>().OpenPanel(this);
        else if (taskType == Task_Detail_Type.TurnItemIn)
            BringItem();
        else
            ReceiveAwardOnClick();
    }

    /// The one hand-in. `item` is what a turn-in gives. False when the bag is full or an answer is still awaited.
    public bool ReceiveAwardOnClick(Item? item = null) => !Helpers.BagIsFull(TaskRewards.Of(this), tip: true)
        && (item is null ? TaskMsg.instance.SendCompleteTaskMsg(this) : TaskMsg.instance.SendTurnInTaskMsg(this, item));

    /// Goes on with the pending task after a teleport. It stays pending while its NPC is not in sight.
    public static void Keep()
    {
        if (g_data is not { } task || !(task.IsGoing ? task.TryResume() : task.TryMeetNpc()))
            return;
        g_data = null;
        startUseFlyshoes = false;
    }

    bool TryResume()
    {
        var near = new List<(NPCBase, float)>();
        NpcManager.instance.GetPickNpc(GatherRange, near);
        if (taskType == Task_Detail_Type.Pick && near.Count == 0)
            return false;
        TaskAutoProcess.instance.Start(this);
        return true;
    }

    bool TryMeetNpc()
    {
        if (taskState == TaskState.TaskYetComplete || NpcManager.instance.Find(CanHandIn ? endNpc : startNpc) is not { m_def: not null } npc)
            return false;
        TaskNpc.g_data = this;
        NpcManager.instance.CurrentNpc = npc;
        UIManager.instance.CloseAllUI();
        UIRootInstrance.instance.bIsBottomFlag = false;
        return true;
    }

    void MakePending()
    {
        g_data = this;
        (AutoRealize.instance.UseType, AutoRealize.instance.UseId) = (TeleportReason, taskId);
    }

    void Pursue()
    {
        UGuideData.instance.TriggerGuide(GuideTriggerType.AcceptTask, taskId);
        bool hasJump = def.m_taskjump.Length > 0;
        if (UGuideData.instance.IsGuideIng)
        {
            if (hasJump && def.m_path.Length == 0)
                ReopenWindow();
        }
        else if (hasJump && def.m_path.Length == 0)
            OpenWindow();
        else if (target is not { } goal)
            PursueWithoutPlace();
        else if (goal.transferId == CurrentMap)
            Route(goal, Arrive);
        else if (NpcDefManager.GetDataByID(def.m_startNpcTalk) is { } guide)
            TaskManager.instance.GotoNpcAndOpenUI(guide);
        else
            TravelTo(goal.transferId);
    }

    /// The guide's steps expect the window as it is when it has just opened.
    void ReopenWindow()
    {
        string window = def.m_taskjump.Split(',')[0];
        if (UIManager.instance.IsShown(window))
            UIManager.instance.CloseUI(window);
        OpenWindow();
    }

    void OpenWindow()
    {
        TaskJump.Open(def.m_taskjump);
        if (taskType == Task_Detail_Type.OpenUI)
            TaskMsg.instance.SendCompleteTask(taskType);
    }

    /// A first recharge, or a talk on some map.
    void PursueWithoutPlace()
    {
        switch (def.m_target.Split(','))
        {
            case ["68", "12", _]:
                TaskTravel.StopHero();
                TaskJump.Open("UIVipPrepaid");
                break;
            case ["63", var map, _]:
                TaskTravel.ToMap(TaskTarget.NumberIn(map));
                break;
        }
    }

    void TravelTo(int map)
    {
        TaskTravel.ToMap(map);
        MakePending();
        UIEventManager.instance.OnEvent(UIEventEnum.MainTaskCountdown);
    }

    void Route(TaskPath goal, Action arrived)
    {
        TaskAutoProcess.instance.Stop();
        TaskAutoRoute.instance.AutoRoute(goal, static () => TaskNpc.g_data = null, arrived);
    }

    void Arrive()
    {
        HasArrived = true;
        if (!IsGoing)
            return;
        if (NpcDefManager.GetDataByID(def.m_endNpcTalk) is { } npc)
            TaskManager.instance.OpenNpcFunc(npc);
        else if (taskType == Task_Detail_Type.Talk && NpcDefManager.GetDataByID(endNpc) is { } partner)
            UINpcTalk.Open(partner);
        else if (taskTarget is CounterTarget counter)
            JumpOnArrival(counter);
        else
        {
            TaskAutoProcess.instance.Start(this);
            TaskAutoProcess.instance.ImplementTarget();
        }
        if (taskType != Task_Detail_Type.Guide)
            return;
        TaskManager.instance.ProgressUpdate(taskId, 1);
        TaskMsg.instance.SendCompleteTask(taskType);
    }

    /// A goal to reach or visit opens a transport NPC's own service, and nothing while he is not in sight.
    void JumpOnArrival(CounterTarget counter)
    {
        if (!counter.JumpsOnArrival)
            return;
        if (taskType is not (Task_Detail_Type.Guide or Task_Detail_Type.Upgrade) || def.m_taskjump.Split(',') is not ["UINPCTrans", var id, ..])
            TaskJump.Open(def.m_taskjump);
        else if (NpcDefManager.GetDataByID(TaskTarget.NumberIn(id)) is { } npc)
            TaskManager.instance.OpenNpcFunc(npc);
    }

    /// An item is handed over in the dialog of the end NPC.
    void BringItem()
    {
        if (NpcDefManager.GetDataByID(endNpc) is not { } npc)
            return;
        if (npc.m_map != CurrentMap)
            TravelTo(npc.m_map);
        else
            TaskTravel.ToNpc(npc, () => UINpcTask.Open(npc, this));
    }
}
