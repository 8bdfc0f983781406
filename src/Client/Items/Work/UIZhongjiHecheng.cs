namespace Willowgate;

/// <summary>The synthesis window. Its command is the detail type to show.</summary>
[Window(FullScreen = true)]
public sealed class UIZhongjiHecheng : UINpc
{
    int _askedType;

    public override void SetCommand(string Command)
    {
        if (int.TryParse(Command, out _askedType))
            ShowAskedType();
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        ShowAskedType();
    }

    public override void Show()
    {
        base.Show();
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Hecheng, false);
    }

    void ShowAskedType()
    {
        if (_askedType > 0 && MeshController is SpecialHecheng page)
            page.OpenUIbyType(_askedType);
    }
}

/// <summary>The folding menus at the left, and the recipes of the chosen detail type.</summary>
public sealed class SpecialHecheng : UIPanelControl
{
    const int RowLayout = 1;

    [Field] HechengTypeItem menu = null!;
    [Field] HechengItem listRecipe = null!;
    [Field] HechengItem1 rowRecipe = null!;
    [Field] ScrollView recipeScroll = null!;
    [Field] ResultEffect effect = null!;

    readonly HashSet<int> _openMenus = [];

    [Own] public int curDetailType { get; private set; }

    public void OpenUIbyType(int detailType)
    {
        curDetailType = detailType;
        if (SynthesisDefManager.GetItemsbyType(detailType) is [.., var last])
            _openMenus.Add(last.m_synthesis_type);
        recipeScroll.ToStart();
        Draw();
    }

    internal void Fold(int type)
    {
        if (!_openMenus.Remove(type))
            _openMenus.Add(type);
        UIEventManager.instance.OnEvent(UIEventEnum.MenuFolded);
    }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.SynthesisDetailChosen, OpenUIbyType);
        Listen(UIEventEnum.MenuFolded, Draw);
        Listen(UIEventEnum.Synthesized, effect.Play);
        ListenLate(UIEventEnum.BagChanged, Draw);
        ListenLate(UIEventEnum.HeroLevel, Draw);
        Listen(() => ref EventDeleManager.instance.player_data, _ => RedrawLate(Draw));
        OpenUIbyType(curDetailType > 0 ? curDetailType : Math.Max(RedDot_Hechengcheng.HechengType(), 1));
    }

    void Draw()
    {
        Rows.Fill(menu, [.. SynthesisDefManager.types.Keys], (HechengTypeItem menu, int type) =>
            menu.SetPop(type, _openMenus.Contains(type), curDetailType));
        menu.Owner.Parent!.Get<Table>()!.Layout();

        var recipes = SynthesisDefManager.GetItemsbyType(curDetailType);
        bool isRowLayout = recipes is [.., { m_xianshi_num: RowLayout }];
        Rows.Fill(listRecipe, isRowLayout ? [] : recipes, static (row, recipe) => row.SetData(recipe));
        Rows.Fill(rowRecipe, isRowLayout ? recipes : [], static (row, recipe) => row.SetData(recipe));
    }
}

/// <summary>The menu of one synthesis type, with a button for each of its detail types.</summary>
public sealed class HechengTypeItem : Component
{
    [Field] ChoiceButton head = null!;
    [Field] ChoiceButton detail = null!;
    [Field] Sprite arrow = null!;

    public void SetPop(int type, bool isOpen, int chosenDetail)
    {
        var details = SynthesisDefManager.types[type];
        var page = Owner.Above<SpecialHecheng>()!;
        head.Show(NameIn(Helpers.globalVariable?.m_hecheng_1, type), isOpen, details.Any(RedDot_Hechengcheng.HasAffordableRecipe), () =>
            page.Fold(type));
        arrow.Picture = isOpen ? "down" : "right";
        arrow.Color = head.CaptionColor;
        Rows.Fill(detail, isOpen ? details : [], (button, detailType) => button.Show(
            NameIn(Helpers.globalVariable?.m_hecheng_, detailType), detailType == chosenDetail,
            RedDot_Hechengcheng.HasAffordableRecipe(detailType),
            () => UIEventManager.instance.OnEvent(UIEventEnum.SynthesisDetailChosen, detailType)));
        detail.Owner.Parent!.Get<Grid>()!.Layout();
    }

    /// <summary>The cell has an entry "number,text" for each type, from 1.</summary>
    static string NameIn(string? cell, int type) =>
        Cells.Numbers(cell ?? "", least: 2).ElementAtOrDefault(type - 1) is { } entry ? Helpers.Language(entry[1]) : "";
}
