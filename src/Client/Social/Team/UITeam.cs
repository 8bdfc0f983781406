namespace Willowgate;

/// The team window. It opens on the hero's own team, unless a tab is asked for.
[Window(FullScreen = true)]
public sealed class UITeam : UIPanelBase<UIPanelControl, UIDataInfoBase>
{
    int leftTab;

    /// A window that is open only changes its tab, and keeps its way back.
    public static void Open(TabType tab) =>
        (UIManager.instance.IsShown(nameof(UITeam)) ? UIManager.instance.GetUI<UITeam>()! : UIManager.instance.OpenUI<UITeam>()).OpenPanel((int)tab);

    public void OpenPanel(int tab)
    {
        leftTab = Enum.IsDefined((TabType)tab) ? tab : 0;
        UIEventManager.instance.OnEvent(UIEventEnum.ShowTeamTab, leftTab);
    }

    public override void SetCommand(string Command) => OpenPanel(int.TryParse(Command, out int tab) ? tab : 0);

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        OpenPanel(leftTab);
    }
}
