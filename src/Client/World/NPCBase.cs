using System.Globalization;

namespace Willowgate;

/// Somebody who stands at his place and can be asked for something.
public sealed class NPCBase : MessageCharacterController
{
    const int Gather = 3, LastService = 42, NoService = 43;

    /// World units from which plants can be reached.
    const float Reach = 6;

    public NpcDef? m_def { get; private set; }

    /// What the first number of its row says: 1 to 42 are services, 3 is gathering.
    public int Service => m_def is { m_function.Length: > 0 } row
        && int.TryParse(row.m_function.Split(',')[0], CultureInfo.InvariantCulture, out int service) ? service : NoService;

    private protected override SceneObject Root => NPCRoot.instance.Owner;

    internal override void Dress()
    {
        m_def = NpcDefManager.GetDataByID(m_info.m_configID);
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
        int service = Service;
        var services = INpcServices.Current;
        if (service == Gather && (IHeroUnit.Current.Unit is not { } hero || Vector3.Distance(hero.Owner.WorldPosition, Owner.WorldPosition) >= Reach || !services.CanGather(this)))
            return;
        NpcManager.instance.CurrentNpc = this;
        IHeroUnit.Current.Stop();
        if (service == Gather)
            services.Gather(this);
        else if (service is >= 1 and <= LastService)
            services.Open(service, this);
        else if (!services.RunTask(this))
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "功能暂未开放");
    }
}
