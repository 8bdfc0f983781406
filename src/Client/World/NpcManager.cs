namespace Willowgate;

/// <summary>The NPCs in sight.</summary>
public sealed class NpcManager : UnitRegistry<NPCBase>
{
    public static NpcManager instance => SingleInstance<NpcManager>.instance;

    /// <summary>The NPC that the hero is talking to.</summary>
    public NPCBase? CurrentNpc { get; set; }

    public NPCBase? Create(long id, gs2c_look_info_npc message)
    {
        if (!TryCreate(id, out var unit))
            return null;
        unit.m_info.SetInfo(message);
        Place(unit);
        return unit;
    }

    /// <summary>By row id; the last of several.</summary>
    public NPCBase? Find(int configId)
    {
        NPCBase? found = null;
        foreach (var npc in All)
            if (npc.m_info.m_configID == configId)
                found = npc;
        return found;
    }

    public void GetNpcPos(float distance, List<MiniPosInfo> into)
    {
        if (IHeroUnit.Current.Unit is not { } hero)
            return;
        foreach (var npc in All)
            if (npc.m_info.m_modelName.Length > 0 && Vector3.Distance(npc.Owner.Position, hero.Owner.WorldPosition) < distance)
                into.Add(MiniPosInfo.At(npc.m_info.m_pos, 3));
    }

    /// <summary>What can be gathered nearby, with its distance in world units.</summary>
    public void GetPickNpc(float distance, List<(NPCBase Npc, float Distance)> into)
    {
        if (IHeroUnit.Current.Unit is not { } hero)
            return;
        foreach (var npc in All)
            if (npc.Service == NpcServices_Type.Npc_Gather && Vector3.Distance(npc.Owner.Position, hero.Owner.WorldPosition) is var way
                && way < distance)
                into.Add((npc, way));
    }
}
