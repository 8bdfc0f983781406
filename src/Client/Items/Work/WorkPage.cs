namespace Willowgate;

/// <summary>What the forge and the star-up page share: the worn pieces, the selected one, its
/// cost, and the ticks for substitutes.</summary>
public abstract class WorkPage : UIPanelControl
{
    [Field] UIEquipUpStarLeftItem row = null!;
    [Field] ScrollView listScroll = null!;
    [Field] SceneObject bench = null!;
    [Field] SceneObject empty = null!;
    [Field] ItemCell piece = null!;
    [Field] Label pieceName = null!;
    [Field] SceneObject payment = null!;
    [Field] CostLine cost = null!;
    [Field] SubstituteTicks substitutes = null!;
    [Field] ResultEffect effect = null!;

    /// <summary>The text of the rules.</summary>
    [Field] int rules = 0;

    /// <summary>The selection follows the part, whatever is worn there.</summary>
    int _selectedPart;

    /// <summary>Null when nothing that is worn takes this work.</summary>
    protected Item? Selected { get; private set; }

    /// <summary>The materials that may be paid with their substitute, in the order in which they were ticked.</summary>
    protected IReadOnlyList<int> bindSendList => substitutes.Chosen;

    protected abstract WorkRule Rule { get; }

    /// <summary>The cell that names the rows of `ReplaceGlodDef` to offer.</summary>
    protected abstract string Substitutes { get; }

    /// <summary>When false, a change of another part than the selected one selects anew, as at the opening.</summary>
    protected virtual bool KeepsSelection => true;

    protected abstract void Draw(Item item);

    /// <summary>The piece to select when the page opens.</summary>
    protected virtual Item? FirstChoice(List<Item> pieces) => pieces.FirstOrDefault();

    protected override void OnEnabled()
    {
        ListenLate(UIEventEnum.BagChanged, Draw);
        Listen(UIEventEnum.EquipmentChanged, OnEquipmentChanged);
        Listen(() => ref EventDeleManager.instance.player_data, _ => RedrawLate(Draw));

        substitutes.Forget();
        substitutes.Show(Cells.Numbers(Substitutes).Select(static entry => entry[0]));
        if (UIManager.instance.IsReturning)
            Draw();
        else
            SelectFirstChoice();
    }

    /// <summary>The server has answered a request of this page.</summary>
    protected void OnResult(bool playsEffect)
    {
        RedrawLate(Draw);
        if (playsEffect)
            effect.Play();
    }

    void OnEquipmentChanged(int part)
    {
        if (part == _selectedPart || KeepsSelection)
            RedrawLate(Draw);
        else
            SelectFirstChoice();
    }

    void SelectFirstChoice()
    {
        var pieces = Rule.Pieces();
        _selectedPart = FirstChoice(pieces)?.Equipment ?? -1;
        Draw();
        ScrollTo(pieces.IndexOf(Selected!), pieces.Count);
    }

    void Draw()
    {
        var pieces = Rule.Pieces();
        Selected = pieces.Find(item => item.Equipment == _selectedPart) ?? pieces.FirstOrDefault();
        Rows.Fill(row, pieces, (row, item) => row.SetEquipData(item, item == Selected, Rule.IsAffordable(item)));
        bench.Active = Selected is not null;
        bench.Subject = Selected?.ID;
        empty.Active = Selected is null;
        if (Selected is null)
            return;
        piece.Show(Selected);
        pieceName.Text = Selected.ColouredName;
        string? price = Rule.CostOf(Selected);
        payment.Active = price is not null;
        cost.Show(price ?? "");
        Draw(Selected);
    }

    void ScrollTo(int index, int count)
    {
        row.Owner.Parent!.Get<Grid>()!.Layout();
        listScroll.ToStart();
        if (index > 0)
            listScroll.ScrollTo(0, (float)index / (count - 1));
    }

    internal void EquipBtnClick(Item item)
    {
        _selectedPart = item.Equipment;
        Draw();
    }

    protected void showPlayTips() => UIManager.instance.OpenUI<UIRuleObjTips>().OpenRule(Helpers.Language(rules));
}

/// <summary>A worn piece in the list of a work page.</summary>
public sealed class UIEquipUpStarLeftItem : Component
{
    [Field] ItemCell cell = null!;
    [Field] Label title = null!;
    [Field] Label part = null!;
    [Field] SceneObject selected = null!;
    [Field] SceneObject m_redPos = null!;

    public void SetEquipData(Item item, bool isSelected, bool isAffordable)
    {
        cell.Show(item);
        title.Text = item.ColouredName;
        part.Text = Item.GetEquipTypeName(WorkRule.PartOf(item));
        selected.Active = isSelected;
        m_redPos.Active = isAffordable;
    }

    void OnClick() => Owner.Above<WorkPage>()!.EquipBtnClick(cell.Item!);
}

/// <summary>One attribute on a work page. A rerolled one also says how it compares with the present value.</summary>
public sealed class WorkLine : Component
{
    public enum Mark { None, Better, Equal, Worse }

    [Field] Label text = null!;

    /// <summary>In the order of `Mark`; the first has no picture.</summary>
    [Field] List<Vector4> colors = [];
    [Field] List<SceneObject> marks = [];

    public void Show(string line, Mark mark = Mark.None)
    {
        text.Text = line;
        text.Color = colors[(int)mark];
        for (int i = 0; i < marks.Count; i++)
            marks[i].Active = i == (int)mark - 1;
    }
}
