namespace Willowgate;

/// <summary>A button at the foot of a tip.</summary>
public sealed record TipAction(string Caption, Action Run);

/// <summary>One tip: head, scrolling sections and buttons. Its place is the upper left corner, and it is as high as its content.</summary>
public sealed class ItemTipView : Component
{
    static readonly string[] s_headColours = ["#D9D4C8", "#5FBD4B", "#3F8FE6", "#A75BE0", "#F2A42C", "#FFD23C", "#E5463C"];

    [Field] Sprite frame = null!;
    [Field] Sprite head = null!;
    [Field] ItemCell cell = null!;
    [Field] Label itemName = null!;
    [Field] Label kind = null!;
    [Field] Label need = null!;
    [Field] Label marks = null!;
    [Field] Label power = null!;
    [Field] ScrollView body = null!;
    [Field] ItemTipRow row = null!;
    [Field] Grid buttons = null!;
    [Field] ItemTipButton mainButton = null!, button = null!;

    [Field] int maxBodyHeight = 0;
    [Field] int sectionGap = 0;
    [Field] int footHeight = 0;

    public Vector2 Size => new(frame.Width, frame.Height);

    public void Show(Item item, bool isWorn, List<List<TipLine>> sections, IReadOnlyList<TipAction> actions)
    {
        Owner.Active = true;
        DrawHead(item, isWorn);
        int bodyHeight = Math.Min(StackRows(sections), maxBodyHeight);
        var panel = body.Owner.Get<Panel>()!;
        body.ToStart();
        panel.ClipRect = panel.ClipRect with { Y = -bodyHeight / 2f, W = bodyHeight };

        float bodyEnd = body.Owner.Position.Y - bodyHeight;
        int buttonRows = (actions.Count + buttons.Limit - 1) / buttons.Limit;
        buttons.Owner.Position = buttons.Owner.Position with { Y = bodyEnd - buttons.CellHeight / 2 - sectionGap / 2f };
        mainButton.Owner.Active = actions.Count > 0;
        if (actions.Count > 0)
            mainButton.Show(actions[0]);
        Rows.Fill(button, [.. actions.Skip(1)], static (button, action) => button.Show(action));
        frame.Height = (int)(-bodyEnd + buttonRows * buttons.CellHeight) + footHeight;
    }

    void DrawHead(Item item, bool isWorn)
    {
        cell.Show(item);
        cell.Clicked = static _ => { };
        head.Color = Maths.Color(s_headColours[Math.Clamp(item.Quality, 1, s_headColours.Length) - 1]);
        itemName.Text = item.ColouredName;
        kind.Text = item.IsEquipment
            ? $"{Item.GetEquipTypeName(item.Equipment)} · {Item.GetCareerDes(item)}"
            : item.GetItemTypeToString();
        need.Text = $"{(Item.IsLevOK(item) ? "" : "[FF0202]")}需要 {Item.GetLevDes(item)}";
        power.Text = item.IsEquipment ? $"战力 {item.Fighting}" : "";
        string trade = item.Bind == 1 ? "已绑定" : AuctionDefManager.GetDataByID(item.ItemID) is null ? "" : "可交易";
        marks.Text = isWorn ? $"[03FF21]已装备[-] {trade}".TrimEnd() : trade;
    }

    /// <summary>Returns the height of all rows.</summary>
    int StackRows(List<List<TipLine>> sections)
    {
        int count = 0, y = 0;
        foreach (var section in sections)
            foreach (var (index, line) in section.Index())
            {
                bool startsSection = index == 0 && count > 0;
                y += startsSection ? sectionGap : 0;
                var next = Rows.Take(row, count++);
                next.Owner.Position = next.Owner.Position with { Y = -y };
                y += next.Show(line, startsSection);
            }
        Rows.HideFrom(row, count);
        return y;
    }
}

public sealed class ItemTipRow : Component
{
    [Field] Label caption = null!;
    [Field] Label value = null!;
    [Field] SceneObject rule = null!;

    /// <summary>Returns its height. The value follows a name that reaches into its column.</summary>
    public int Show(TipLine line, bool hasRuleAbove)
    {
        bool isLong = line.Value.Length > 0 && caption.Measure(line.Name).X > value.Owner.Position.X;
        (caption.Text, value.Text) = isLong ? ($"{line.Name} {line.Value}", "") : (line.Name, line.Value);
        rule.Active = hasRuleAbove;
        return caption.Height + (int)caption.Spacing;
    }
}

public sealed class ItemTipButton : Component
{
    [Field] Label caption = null!;

    TipAction? _action;

    public void Show(TipAction action)
    {
        _action = action;
        caption.Text = action.Caption;
    }

    void OnClick() => _action?.Run();
}
