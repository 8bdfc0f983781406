namespace Willowgate;

/// <summary>The side tabs of the role window; each has a row of page tabs.</summary>
public sealed class Character : UIPanelControl
{
    [Field] List<Toggle> btns = [];
    [Field] List<SceneObject> tabRows = [];
    [Field] characterLeft characterUI = null!;
    [Field] SceneObject titleFrame = null!;

    UICharacter Window => Owner.Above<UICharacter>()!;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.LookedAtPlayerChanged, ShowAnew);
        Listen(UIEventEnum.RoleWindowCovered, isCovered => titleFrame.Active = !isCovered);
        titleFrame.Active = true;
    }

    public override void Show() => OpenPanel();
    public override void Hide() => characterUI.HidePages();

    public void OpenPanel()
    {
        int tab = (int)Window.leftTab;
        for (int i = 0; i < btns.Count; i++)
            tabRows[i].Active = i == tab;
        btns[tab].SetQuietly(true);
        characterUI.OpenPanel(Window.detailPanelType);
    }

    /// <summary>A page reads whose it is when it is shown.</summary>
    void ShowAnew()
    {
        characterUI.HidePages();
        OpenPanel();
    }

    /// <summary>Leads to the first page of the tab that is unlocked.</summary>
    void ClickLeftTable(int index)
    {
        var tab = (UICharacter.CharacterTabType)index;
        tabRows[index].Active = true;
        var pages = Enum.GetValues<CharacterDetailPanelType>();
        Window.OpenPanel(tab, pages.FirstOrDefault(page => page >= 0 && UICharacter.TabOf(page) == tab && characterUI.IsUnlocked(page)));
    }
}

/// <summary>A component that serves several pages of the role window, and is told when one of them is selected.</summary>
public interface ISharedRolePage
{
    void OpenPanel();
}

/// <summary>The page tabs and the pages of the role window, both in the order of `CharacterDetailPanelType`.</summary>
public sealed class characterLeft : Component
{
    [Field] Label title = null!;
    [Field] List<string> titleName = [];
    [Field] List<SceneObject> panels = [];
    [Field] List<Toggle> panelBtns = [];

    public bool IsUnlocked(CharacterDetailPanelType page) =>
        panelBtns[(int)page].Owner.Get<FunctionManageItem>() is not { NeedCheck: true };

    public void ShowTab(CharacterDetailPanelType page, bool isShown)
    {
        var tab = panelBtns[(int)page].Owner;
        if (tab.Active == isShown)
            return;
        tab.Active = isShown;
        tab.Parent?.Get<Grid>()?.Request();
    }

    public void OpenPanel(CharacterDetailPanelType page)
    {
        var selected = panels[(int)page];
        panelBtns[(int)page].SetQuietly(true);
        title.Text = titleName[(int)page];
        foreach (var panel in panels)
            if (panel != selected)
                panel.Active = false;
        selected.Active = true;
        selected.Get<ISharedRolePage>()?.OpenPanel();
    }

    public void HidePages() => panels.ForEach(panel => panel.Active = false);

    void ShowPanel(int index)
    {
        var window = Owner.Above<UICharacter>()!;
        if ((int)window.detailPanelType != index)
            window.OpenPanel(window.leftTab, (CharacterDetailPanelType)index);
    }

    void OnClickClose()
    {
        UIManager.instance.CloseUI<UICharacter>();
        UICharacter.LookPlayerInfo = null;
    }
}
