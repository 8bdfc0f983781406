namespace Willowgate;

/// <summary>The base of every window that an NPC opens. Closing it deselects the NPC.</summary>
public class UINpc : UIPanelBase<UIPanelControl, UIDataInfoBase>
{
    /// <summary>The NPC that the window was last given.</summary>
    [Own] public NpcDef? npcDef { get; private set; }

    /// <summary>A row given before the template has loaded is shown when it has.</summary>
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

    /// <summary>Fills the template, which is loaded by now.</summary>
    protected virtual void ShowNpc(NpcDef row) { }
}
