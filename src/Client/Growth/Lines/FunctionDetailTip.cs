using System.Text;
using System.Text.RegularExpressions;

namespace Willowgate;

/// <summary>The tip with the attributes of one growth line or of several. A click hides it.</summary>
public sealed class FunctionDetailTip : Component
{
    static readonly string[] s_units = ["阶", "级", "星"];

    /// <summary>Below the last line.</summary>
    const int Rim = 32;

    [Field] Sprite back = null!;
    [Field] SceneObject single = null!;
    [Field] Label heading = null!;
    [Field] Sprite picture = null!;
    [Field] AttributeList attributes = null!;
    [Field] Label combined = null!;

    /// <summary>A line "name:value" for each attribute of a table's cell; skills come first, a mount's speed last.</summary>
    public static List<string> AttributeLines(string cell, int mountSpeed = 0)
    {
        List<string> lines = [];
        var entries = Cells.Numbers(cell, least: 2).ToLookup(entry => SkillAttribute.IsOfSkill(entry[0]));
        Item.GetAttrDes([.. entries[true].Select(entry => new SkillAttribute(entry[0], entry[1], entry.ElementAtOrDefault(2)))], lines);
        Item.GetAttrDes(entries[false].DistinctBy(entry => entry[0]).ToDictionary(entry => entry[0], entry => entry[1]), lines);
        if (mountSpeed != 0)
            lines.Add($"坐骑速度加成:{mountSpeed}%");
        return lines;
    }

    /// <summary>The same lines with 0 for each value.</summary>
    public static List<string> ZeroLines(string cell) =>
        AttributeLines(cell).ConvertAll(static line => Regex.Replace(line, "[0-9.]+(?=[^:]*$)", "0"));

    public static void SetAttrGrid(AttributeList list, string cell) => list.Show(AttributeLines(cell));

    /// <summary>An empty cost hides the cells.</summary>
    public static void SetMatGrid(CostLine cells, string cost)
    {
        cells.Owner.Active = cost.Length > 0;
        cells.Show(cost);
    }

    public static void SetMatData(CostLine cells, int item, int count) => SetMatGrid(cells, $"{item},{count}");

    public void SetData(string title, string sprite, string attributeCell)
    {
        Owner.Active = single.Active = true;
        combined.Text = "";
        heading.Text = title;
        picture.Picture = sprite;
        var lines = AttributeLines(attributeCell);
        attributes.Show(lines);
        var rows = attributes.RowAt(0).Parent!.Get<Grid>()!;
        Fit((int)(-attributes.Owner.Position.Y + (lines.Count - 0.5f) * rows.CellHeight));
    }

    /// <summary>`foot` is the last line's lower edge, from the tip's upper one.</summary>
    void Fit(int foot)
    {
        back.Height = foot + Rim;
        back.Owner.Position = new(0, back.Height / 2, 0);
    }

    /// <summary>A soul's stage, level and stars in one text. False, and hidden, when none of the lines has begun.</summary>
    public bool SetData(IReadOnlyList<int> functions)
    {
        var text = new StringBuilder();
        for (int i = 0; i < functions.Count; i++)
        {
            if (Ladder.OfShown(functions[i]) is not { IsBegun: true, Current: { Attributes.Length: > 0 } step })
                continue;
            if (i < s_units.Length)
                text.Append(null, $"[fde144]{FunctionDefManager.GetDataByID(functions[i])?.m_title}[{step.Level}{s_units[i]}][-]\n");
            foreach (string entry in step.Attributes.Split(';', StringSplitOptions.RemoveEmptyEntries))
                text.Append(AttributeDefManager.GetAttributeDes(entry)).Append('\n');
            text.Append('\n');
        }
        single.Active = false;
        combined.Text = text.ToString().TrimEnd();
        Fit((int)-combined.Owner.Position.Y + combined.Height);
        return Owner.Active = text.Length > 0;
    }

    void Hide() => Owner.Active = false;
}
