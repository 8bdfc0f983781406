namespace Willowgate;

/// <summary>What the hero does for a task. `TaskUnderWay` decides when.</summary>
public sealed partial class GameTask
{
    /// <summary>The `UseType` of a teleport that is made for a task.</summary>
    public const int TeleportReason = Travel.ForTask;

    /// <summary>An arrival so many cells from the goal is as good as one on it.</summary>
    const int NearGoal = 2;

    /// <summary>The hero has reached the goal and not left it since. Standing there does nothing further.</summary>
    internal bool HasArrived { get; set; }

    /// <summary>It is done in a window, not at a place.</summary>
    bool IsDoneInWindow => def.m_taskjump.Length > 0 && def.m_path.Length == 0 && TargetMaps.Count == 0;

    /// <summary>Its next step sends him somewhere. All other steps open a window or hand it in, whatever he does meanwhile.</summary>
    internal bool NeedsHero => IsGoing ? !IsDoneInWindow : CanHandIn && taskType == Task_Detail_Type.TurnItemIn;

    /// <summary>Its next step opens a window at once.</summary>
    internal bool OpensWindow =>
        IsGoing ? IsDoneInWindow : CanHandIn && taskType is Task_Detail_Type.TaskStart or Task_Detail_Type.TaskOver;

    /// <summary>Its next step disturbs nobody, whatever he does or reads.</summary>
    internal bool IsUnseen => !NeedsHero && !OpensWindow && !TaskHandIns.instance.NeedsRoom(this);

    /// <summary>It is done by fighting or gathering, without a window.</summary>
    internal bool IsOutdoors => TargetMaps.Count > 0 || taskTarget is not CounterTarget;

    /// <summary>It can be done on the present map.</summary>
    internal bool IsHere => TargetMaps.Contains(CurrentMap) || target?.transferId == CurrentMap;

    static int CurrentMap => GameGlobalData.instance.mapData.m_mapID;

    public void Process()
    {
        if (NeedsHero)
            TaskUnderWay.instance.Begin(this);
        else
            TakeStep();
        // What he is to collect would be refused.
        if (IsGoing && IsHere && taskTarget is Collection things && Helpers.BagIsFull(things.Missing, tip: true))
            UIManager.instance.OpenUI<UIPlayerBag>();
    }

    /// <summary>The one hand-in. `item` is what a turn-in gives. False when the bag is full or an answer is still awaited.</summary>
    public bool ReceiveAwardOnClick(Item? item = null) => TaskHandIns.instance.Send(this, item);

    /// <summary>Towards its place and the deed there, or the hand-in.</summary>
    internal void TakeStep()
    {
        if (IsGoing)
            Pursue();
        else if (!CanHandIn)
            return;
        else if (taskType is Task_Detail_Type.TaskStart or Task_Detail_Type.TaskOver && !TaskHandIns.instance.NeedsRoom(this))
            UIManager.instance.OpenUI<UITaskState>().OpenPanel(this);
        else if (taskType == Task_Detail_Type.TurnItemIn)
            BringItem();
        else
            ReceiveAwardOnClick();
    }

    void Pursue()
    {
        if (TargetMaps.Count > 0)
        {
            HuntOn(TaskUnderWay.instance.Map ?? (TargetMaps.Contains(CurrentMap) ? CurrentMap : TargetMaps[0]));
            return;
        }
        // After a new login nobody has offered him what he is to put on.
        if (taskType == Task_Detail_Type.EquipmentKit)
            ItemManager.instance.CheckEquip();
        UGuideData.instance.TriggerGuide(GuideTriggerType.AcceptTask, taskId);
        if (UGuideData.instance.IsGuideIng)
        {
            if (IsDoneInWindow)
                ReopenWindow();
        }
        else if (IsDoneInWindow)
            OpenWindow();
        else if (target is not { } goal)
            PursueWithoutPlace();
        else if (goal.transferId != CurrentMap)
            TravelToPlace(goal.transferId);
        else if (TaskUnderWay.instance.IsResuming && MainCharacter.instance!.controller.At.StepsTo(goal.position) <= NearGoal)
            Arrive();
        else
        {
            TaskUnderWay.instance.StopWork();
            TaskAutoRoute.instance.AutoRoute(goal, TaskUnderWay.instance.OnRouteBroken, Arrive);
        }
    }

    /// <summary>By the transport NPC that the row may name.</summary>
    void TravelToPlace(int map)
    {
        if (NpcDefManager.GetDataByID(def.m_startNpcTalk) is { } guide)
            TaskManager.instance.GotoNpcAndOpenUI(guide);
        else
            TravelTo(map);
    }

    /// <summary>The guide's steps expect the window as it is when it has just opened.</summary>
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
            Report();
    }

    /// <summary>Tells the server that the player has done what the task asks for. If that is lost, the main
    /// task's countdown leads there again.</summary>
    internal void Report()
    {
        TaskMsg.instance.SendCompleteTask(taskType);
        if (IsMain)
            UIEventManager.instance.OnEvent(UIEventEnum.MainTaskCountdown);
    }

    void PursueWithoutPlace()
    {
        // The cells of `m_target` begin with a `Task_Detail_Type`.
        const string Upgrade = "68", FirstRecharge = "12", Talk = "63";
        switch (def.m_target.Split(','))
        {
            case [Upgrade, FirstRecharge, _]:
                TaskTravel.StopHero();
                TaskJump.Open("UIVipPrepaid");
                break;
            case [Talk, var map, _]:
                TaskTravel.ToMap(TaskTarget.NumberIn(map));
                break;
        }
    }

    void HuntOn(int map)
    {
        if (map == CurrentMap)
            TaskAutoProcess.instance.Hunt(this);
        else
            TravelTo(map);
    }

    void TravelTo(int map)
    {
        TaskTravel.ToMap(map);
        TaskUnderWay.instance.AwaitTravel();
        if (IsMain)
            UIEventManager.instance.OnEvent(UIEventEnum.MainTaskCountdown);
    }

    /// <summary>The deed of the place. A hunt or gathering goes on until it is done; with all else he has done his part.</summary>
    void Arrive()
    {
        HasArrived = true;
        if (!IsGoing)
        {
            TaskUnderWay.instance.GoOn();
            return;
        }
        if (taskTarget is not CounterTarget counter || taskType == Task_Detail_Type.TurnItemIn)
        {
            TaskAutoProcess.instance.Start(this);
            TaskAutoProcess.instance.ImplementTarget();
            return;
        }
        if (TaskUnderWay.instance.WaitForReader())
            return;
        TaskUnderWay.instance.Finish();
        if (IsMain)
            UIEventManager.instance.OnEvent(UIEventEnum.MainTaskWaits, false);
        if (NpcDefManager.GetDataByID(def.m_endNpcTalk) is { } npc)
            TaskManager.instance.OpenNpcFunc(npc);
        else if (taskType == Task_Detail_Type.Talk && NpcDefManager.GetDataByID(endNpc) is { } partner)
            UINpcTalk.Open(partner);
        else
            JumpOnArrival(counter);
        if (taskType != Task_Detail_Type.Guide)
            return;
        TaskManager.instance.ProgressUpdate(taskId, 1);
        Report();
    }

    /// <summary>A goal to reach or visit opens a transport NPC's own service, and nothing while he is not in sight.</summary>
    void JumpOnArrival(CounterTarget counter)
    {
        if (!counter.JumpsOnArrival)
            return;
        if (taskType is not (Task_Detail_Type.Guide or Task_Detail_Type.Upgrade)
            || def.m_taskjump.Split(',') is not ["UINPCTrans", var id, ..])
            TaskJump.Open(def.m_taskjump);
        else if (NpcDefManager.GetDataByID(TaskTarget.NumberIn(id)) is { } npc)
            TaskManager.instance.OpenNpcFunc(npc);
    }

    /// <summary>An item is handed over in the dialog of the end NPC.</summary>
    void BringItem()
    {
        if (NpcDefManager.GetDataByID(endNpc) is not { } npc)
            return;
        if (npc.m_map != CurrentMap)
            TravelTo(npc.m_map);
        else
            TaskTravel.ToNpc(npc, () =>
            {
                TaskUnderWay.instance.Finish();
                UINpcTask.Open(npc, this);
            }, isAwaited: true);
    }
}
