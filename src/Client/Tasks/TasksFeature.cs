namespace Willowgate;

sealed class TasksFeature : IFeature
{
    public void Register()
    {
        RegisterNpcs();
        RegisterRunner();
        RegisterGuide();
        UIEventEnum.ItemCountChanged.Subscribe(static (item, _) => TaskManager.instance.BagItemChange(item));
        UIEventEnum.BagReplaced.Subscribe(static () => TaskManager.instance.BagItemChange());
        UIEventEnum.TaskHandedIn.Subscribe(CloseBagAfterDressing);
    }

    /// <summary>A task to wear things opens the bag, which would cover the hero during the next tasks.</summary>
    static void CloseBagAfterDressing(int task)
    {
        if (TaskDefManager.GetDataByID(task) is { m_detailType: (int)Task_Detail_Type.EquipmentKit } row
            && row.m_taskjump.Split(',')[0] == nameof(UIPlayerBag))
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
        AutoSteps.instance.Upkeep += static () =>
        {
            TaskHandIns.instance.Tick();
            TaskUnderWay.instance.Tick(MainCharacter.instance!.controller);
        };
        AutoRealize.instance.AutoFightChanged += static isOn =>
        {
            if (!isOn)
                TaskUnderWay.instance.OnFightEnded();
        };
        MainCharacterController.Fell += static () =>
        {
            TaskUnderWay.instance.StopWork();
            UIEventManager.instance.OnEvent(UIEventEnum.GuideOver);
        };
        // What the player has told him ended with his death.
        MainCharacterController.Rose += static () =>
        {
            TaskUnderWay.instance.GoOn();
            UIEventManager.instance.OnEvent(UIEventEnum.MainTaskCountdown);
        };
        UIEventEnum.Reconnected.Subscribe(static () => TaskUnderWay.instance.GoOn());
        CharacterManager.instance.Teleported += static unit =>
        {
            if (unit == IHeroUnit.Current.Unit)
                TaskUnderWay.instance.Land(byScroll: false);
        };
        SceneHelper.At(Stage.Close, static () => TaskUnderWay.instance.Land(SceneHelper.CurrentMapType == ChangeMapTypeEnum.Reel_Map));
        WorldReset.Register(ResetStep.Stop, static () => TaskUnderWay.instance.End());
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
