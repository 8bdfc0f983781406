namespace Willowgate;

/// The page of an NPC who takes the player to other maps.
public sealed class NPCTrans : UIPanelControl
{
    const int NoNpcText = 70058;

    /// The NPC of the page that was filled last.
    public static NpcDef? curNpcDef { get; set; }

    /// `destination` is 0 at an NPC who has only one, else the button's number from 1 on.
    public static void SendNpcTransMsg(int destination)
    {
        var npcs = NpcManager.instance;
        if ((npcs.CurrentNpc.Live() ?? (curNpcDef is { } row ? npcs.Find(row.m_id) : null)) is { m_info: var npc })
            GatewayClient.Inst.Send(new c2gs_pre_transport_by_npc { npc_data_id = npc.m_configID, npc_id = npc.m_ID, to_npc_data_id = destination });
        else
            UIMessageNew.AddString(Helpers.Language(NoNpcText));
    }
}
