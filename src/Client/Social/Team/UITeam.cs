namespace Willowgate;

/// <summary>The team window. It opens on the tab that it showed last, unless another is asked for.</summary>
[Window(FullScreen = true)]
public sealed class UITeam : UIPanelBase<Team, UIDataInfoBase>
{
    int leftTab;

    /// <summary>A window that is open only changes its tab, and keeps its way back.</summary>
    public static void Open(TabType tab) =>
        (UIManager.instance.IsShown(nameof(UITeam)) ? UIManager.instance.GetUI<UITeam>()! : UIManager.instance.OpenUI<UITeam>())
            .OpenPanel((int)tab);

    /// <summary>For what the server has sent: another window that the player has opened since he asked stays.</summary>
    public static void OpenAnswer(TabType tab)
    {
        if (UIManager.instance.MayOpenAnswer(nameof(UITeam)))
            Open(tab);
    }

    public void OpenPanel(int tab)
    {
        leftTab = Enum.IsDefined((TabType)tab) ? tab : 0;
        UIEventManager.instance.OnEvent(UIEventEnum.ShowTeamTab, leftTab);
    }

    /// <summary>The menu's button always leads to the hero's own team.</summary>
    public static void OpenOwn() => Open(TabType.MyTeam);

    public override void SetCommand(string Command) => OpenPanel(int.TryParse(Command, out int tab) ? tab : 0);

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        OpenPanel(leftTab);
    }

    public override void Show()
    {
        base.Show();
        OpenPanel(leftTab);
    }
}
