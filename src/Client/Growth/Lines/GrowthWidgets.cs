namespace Willowgate;

/// <summary>What `GrowthBody` shows. What is null is hidden.</summary>
public sealed record GrowthView
{
    public string NowCaption { get; init; } = "";
    public string NextCaption { get; init; } = "";
    public IReadOnlyList<string> Now { get; init; } = [];
    public IReadOnlyList<string>? Next { get; init; }

    /// <summary>Stands in the place of a hidden next column.</summary>
    public string NextNotice { get; init; } = "已满级";

    public string Condition { get; init; } = "";
    public string? Cost { get; init; }

    /// <summary>The caption of the main button.</summary>
    public string? Action { get; init; }
    public bool HasDot { get; init; }

    /// <summary>The page has something of its own beside the cost, which the papers must leave free also at the top level.</summary>
    public bool HasFoot { get; init; }
}

/// <summary>`Growth/GrowthBody`: the attributes now and next, and below them condition, cost and the main button.</summary>
public sealed class GrowthBody : Component
{
    /// <summary>The papers' height above the cost, and when nothing stands below them.</summary>
    const int PaperHeight = 440, WholeHeight = 732;

    [Field] Sprite nowPaper = null!, nextPaper = null!;

    /// <summary>Watermarks for the papers of few rows.</summary>
    [Field] Sprite nowMark = null!, nextMark = null!;
    [Field] Label nowCaption = null!;
    [Field] Label nextCaption = null!;
    [Field] AttributeList nowList = null!;
    [Field] AttributeList nextList = null!;
    [Field] Label nextNotice = null!;
    [Field] Label condition = null!;
    [Field] CostLine cost = null!;
    [Field] Button action = null!;
    [Field] SceneObject actionDot = null!;

    /// <summary>The lines below the next column's heading and above the cost.</summary>
    [Field] SceneObject nextRule = null!, rule = null!;

    public void Show(GrowthView view)
    {
        nowCaption.Text = view.NowCaption;
        nowList.Show(view.Now);
        nextCaption.Text = view.Next is null ? "" : view.NextCaption;
        nextList.Show(view.Next ?? []);
        nextNotice.Text = view.Next is null ? view.NextNotice : "";
        nextRule.Active = view.Next is not null;
        condition.Text = view.Condition;
        FunctionDetailTip.SetMatGrid(cost, view.Cost ?? "");
        rule.Active = view.Cost is not null || view.Action is not null || view.HasFoot;
        nowPaper.Height = nextPaper.Height = rule.Active || view.Condition.Length > 0 ? PaperHeight : WholeHeight;
        Place(nowMark, nowPaper, nowList);
        Place(nextMark, nextPaper, view.Next is null ? nowList : nextList);
        action.Owner.Active = view.Action is not null;
        action.Caption!.Text = view.Action ?? "";
        actionDot.Active = view.HasDot;
    }

    /// <summary>In the middle of what the rows leave free, if there is room.</summary>
    static void Place(Sprite mark, Sprite paper, AttributeList list)
    {
        float top = list.Owner.Position.Y + list.Bottom, bottom = paper.Owner.Position.Y - paper.Height;
        mark.Owner.Active = !list.HasNote && top - bottom >= mark.Height;
        mark.Owner.Position = new(mark.Owner.Position.X, (top + bottom) / 2, 0);
    }
}

/// <summary>Lines of the form "name:value" as rows with the value at the right. A last line with a
/// line break is a note below them.</summary>
public sealed class AttributeList : Component
{
    [Field] SceneObject row = null!;
    [Field] Label? note = null;

    [Own] public bool HasNote { get; private set; }

    /// <summary>The lower edge of the last row, from the list's origin.</summary>
    [Own] public float Bottom { get; private set; }

    public void Show(IReadOnlyList<string> lines)
    {
        HasNote = note is not null && lines is [.., var last] && last.Contains('\n', StringComparison.Ordinal);
        int count = lines.Count - (HasNote ? 1 : 0);
        Bottom = (0.5f - count) * row.Parent!.Get<Grid>()!.CellHeight;
        for (int i = 0; i < count; i++)
        {
            var shown = Rows.Take(row, i);
            string[] parts = lines[i].Split(':', 2, StringSplitOptions.TrimEntries);
            shown.Child("name")!.Get<Label>()!.Text = parts[0];
            shown.Child("value")!.Get<Label>()!.Text = parts.ElementAtOrDefault(1) ?? "";
        }
        Rows.HideFrom(row, count);
        note?.Text = HasNote ? lines[^1] : "";
    }

    /// <summary>The row at that place, which `Show` has filled.</summary>
    public SceneObject RowAt(int index) => Rows.Take(row, index);
}

/// <summary>`Growth/GrowthStage`: the picture of a line with its name, level and description.</summary>
public sealed class GrowthStage : Component
{
    [Field] AnimationExcelController picture = null!;
    [Field] Label heading = null!;
    [Field] Label level = null!;
    [Field] Label description = null!;

    /// <summary>`frames` is one picture, or several joined by "/"; empty where a figure stands in its place.</summary>
    public void Show(string frames, string name, string levelText, string text)
    {
        picture.Owner.Active = frames.Length > 0;
        if (picture.cur_anim_all != frames)
            picture.SwitchSprite(frames);
        heading.Text = name;
        level.Text = levelText;
        description.Text = text;
    }

    public void Show(int function, string levelText, string? frames = null)
    {
        var row = FunctionDefManager.GetDataByID(function);
        Show(frames ?? row?.m_base_map ?? "", row?.m_title ?? "", levelText, row?.m_describe ?? "");
    }
}

/// <summary>A centred row of stars or pips.</summary>
public sealed class StarRow : Component
{
    public const int Ten = 10;

    [Field] Sprite star = null!;
    [Field] string litPicture = "star02";
    [Field] string unlitPicture = "star01";

    /// <summary>How many of ten a level lights: all at 10, 20 and so on, one again at 11.</summary>
    public static int LitOfTen(int level) => level < 1 ? 0 : (level - 1) % Ten + 1;

    public void Show(int lit, int count = Ten)
    {
        for (int i = 0; i < count; i++)
            Rows.Take(star, i).Picture = i < lit ? litPicture : unlitPicture;
        Rows.HideFrom(star, count);
        var grid = star.Owner.Parent!;
        grid.Position = new((1 - count) * grid.Get<Grid>()!.CellWidth / 2, 0, 0);
    }
}
