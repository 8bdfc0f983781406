namespace Willowgate;

/// <summary>An NPC: a stationary unit that offers a service or can be gathered.</summary>
public sealed class NPCBase : MessageCharacterController
{
    /// <summary>In world units.</summary>
    const float GatherRange = 6;

    [Own] public NpcDef? m_def => NpcDefManager.GetDataByID(m_info.m_configID);

    public NpcServices_Type Service => m_def?.Service ?? NpcServices_Type.Length;

    private protected override SceneObject Root => NPCRoot.instance.Owner;

    internal override void LoadModel()
    {
        if (m_def is null)
            DebugHelper.Log(DebugTypeEnum.RunningLog, $"Npc def load error, Id : {m_info.m_configID} not find in exl");
        else if (m_info.m_modelName.Length > 0)
            SetClothes(m_info.m_modelName, null, 0, -1);
    }

    public override void SetClothesOver(bool complete)
    {
        Owner.Layer = LayerDefault.NpcLayer;
        base.SetClothesOver(complete);
    }

    public override void OnClick()
    {
        if (m_def is null)
            return;
        if (Service == NpcServices_Type.Npc_Gather)
            StartGathering();
        else
            OpenService(Service);
    }

    void OpenService(NpcServices_Type service)
    {
        if (GameGlobalData.instance.seleteCharacter is { } target)
            EventDeleManager.instance.characterControllerEvent?.Invoke(target);
        BeginInteraction();
        bool isServed = service is > NpcServices_Type.NONE and < NpcServices_Type.Length
            ? NpcServices.Open(service, this)
            : NpcServices.instance.RunTask?.Invoke(this) == true;
        if (!isServed)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "功能暂未开放");
    }

    /// <summary>Needs the hero nearby and a task for it. The request is sent when the progress bar is full.</summary>
    void StartGathering()
    {
        if (IHeroUnit.Current.Unit is not { } hero || Vector3.Distance(hero.Owner.WorldPosition, Owner.WorldPosition) >= GatherRange
            || NpcServices.instance.GatheringTask?.Invoke(this) is not { } task)
            return;
        BeginInteraction();
        EventDeleManager.instance.progressPlay?.Invoke(() => GatewayClient.Inst.Send(new c2gs_do_gather_task { task_data_id = task }));
    }

    void BeginInteraction()
    {
        NpcManager.instance.CurrentNpc = this;
        IHeroUnit.Current.Stop();
    }
}
