namespace Willowgate;

/// The base of every window that an NPC opens. Closing it deselects the NPC.
public class UINpc : UIPanelBase<UIPanelControl, UIDataInfoBase>
{
    /// The NPC that the window was last given.
    [Own] public NpcDef? npcDef { get; private set; }

    /// A row given before the template has loaded is shown when it has.
    public void SetNPCData(NpcDef row)
    {
        npcDef = row;
        if (m_meshController is not null)
            ShowNpc(row);
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        if (npcDef is { } row)
            ShowNpc(row);
    }

    public override void Hide()
    {
        base.Hide();
        // The main screen opens some of these windows too, also in a fight.
        if (GameGlobalData.instance.seleteCharacter is NPCBase)
            GameGlobalData.instance.mSeleteCharacter = null;
    }

    /// Fills the template, which is loaded by now.
    protected virtual void ShowNpc(NpcDef row) { }
}
