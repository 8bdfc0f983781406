namespace Willowgate;

sealed class TasksFeature : IFeature
{
    public void Register()
    {
        RegisterNpcs();
        RegisterRunner();
        RegisterGuide();
        UIEventEnum.ItemCountChanged.Subscribe(static (item, _) => TaskManager.instance.BagItemChange(item));
        UIEventEnum.TaskHandedIn.Subscribe(CloseBagAfterDressing);
    }

    /// A task to wear things opens the bag, which would cover the hero during the next tasks.
    static void CloseBagAfterDressing(int task)
    {
        if (TaskDefManager.GetDataByID(task) is { m_detailType: (int)Task_Detail_Type.EquipmentKit, m_taskjump: nameof(UIPlayerBag) })
            UIManager.instance.CloseUI<UIPlayerBag>();
    }

    static void RegisterNpcs()
    {
        NpcServices.instance.GatheringTask = static npc => TaskManager.instance.IsExistYetTaskWithPick(npc.m_info.m_configID)?.taskId;
        NpcServices.instance.RunTask = static npc => TaskManager.instance.RunTaskAt(npc.m_def!);
        NpcServices.Register(NpcServices_Type.Npc_OfferTask, static npc => UINpcTask.Open(npc.m_def!));
        NpcServices.Register(NpcServices_Type.NPC_OpenUI, static npc => TaskManager.instance.OpenPathOf(npc.m_def!));
        NpcServices.Register(NpcServices_Type.NPC_Resurrection, static npc =>
        {
            if (npc.m_def!.m_uiname.Length == 0 || TaskManager.instance.TalkTaskWith(npc.m_def.m_id) is not null)
                UINpcTalk.Open(npc.m_def);
            else
                UIManager.instance.OpenUI<UINpcTip>().SetNPCData(npc.m_def);
        });
    }

    static void RegisterRunner()
    {
        EventDeleManager.instance.controlKeyMoveEvent += static _ => TaskAutoProcess.instance.Stop();
        AutoRealize.instance.AutoFightChanged += static isOn =>
        {
            if (!isOn)
                TaskAutoProcess.instance.Stop();
        };
        MainCharacterController.Fell += static () =>
        {
            TaskAutoProcess.instance.Stop();
            UIEventManager.instance.OnEvent(UIEventEnum.GuideOver);
        };
        CharacterManager.instance.Teleported += static unit =>
        {
            if (unit != IHeroUnit.Current.Unit)
                return;
            NoteTeleport();
            Land();
        };
        SceneHelper.At(Stage.Load, static () =>
        {
            if (SceneHelper.CurrentMapType == ChangeMapTypeEnum.Shoes_Map)
                NoteTeleport();
        });
        SceneHelper.At(Stage.Close, Land);
        NpcServices.instance.NpcShown += KeepAfterTeleport;
        WorldReset.Register(ResetStep.Stop, static () =>
        {
            TaskAutoProcess.instance.Stop();
            GameTask.g_data = TaskNpc.g_data = null;
            GameTask.startUseFlyshoes = false;
        });
    }

    static void NoteTeleport() => GameTask.startUseFlyshoes = AutoRealize.instance.UseType == GameTask.TeleportReason;

    static void Land()
    {
        TaskAutoProcess.instance.Stop();
        KeepAfterTeleport();
    }

    static void KeepAfterTeleport()
    {
        if (GameTask.startUseFlyshoes)
            GameTask.Keep();
    }

    static void RegisterGuide()
    {
        SceneHelper.At(Stage.Clear, static () => UGuideData.instance.Abort());
        UIEventEnum.ConnectionLost.Subscribe(static () => UGuideData.instance.Suspend());
        UIEventEnum.Reconnected.Subscribe(static () => UGuideData.instance.Resume());
        WorldReset.Register(ResetStep.Stop, static () => UGuideData.instance.Abort());
        WorldReset.Register(ResetStep.Save, static () => UGuideData.instance.SendMessage());
        Game.Leaving += static () => UGuideData.instance.SendMessage();
        TaskAutoRoute.instance.Finished += static () =>
        {
            if (UGuideData.instance is { IsFlyGuideTager: true, CurrentIndex: UGuideData.FlyGuideIndex } guide)
                guide.Abort();
        };
    }
}
