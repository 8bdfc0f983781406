using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Willowgate.ContentBuilder.Tables;

/// <summary>Checks rows against the rules: numbers are numbers, lists have their form, and what a cell names exists.</summary>
sealed partial class TableCheck(IReadOnlyDictionary<string, SourceTable> tables, Rules rules, Assets assets, Faults faults)
{
    static readonly CellForm s_attribute = new("AttributeDef,int[,int]");
    static readonly CellForm s_skillAttribute = new("AttributeDef,SkillDef,int");

    readonly Dictionary<string, HashSet<int>> _keys = tables.ToDictionary(
        table => table.Key,
        table => table.Value.Rows.Select(row => NumberCell.I32(row[0].Text)).ToHashSet());

    public void Check(SourceTable table)
    {
        var keys = new Dictionary<int, SourceCell>();
        string keyColumn = table.Schema.Columns[0].Name;
        foreach (var row in table.Rows)
        {
            var key = row[0];
            int number = NumberCell.I32(key.Text);
            if (key.Text.Length == 0)
                faults.Add(key.File, key.Line, keyColumn, "the row has no key");
            else if (!keys.TryAdd(number, key))
                faults.Add(key.File, key.Line, keyColumn, $"row {key.Text} is already defined in {keys[number].Place}");
            for (int index = 0; index < row.Length; index++)
                if (Fault(table, row, index) is { } fault)
                    faults.Add(row[index].File, row[index].Line, table.Schema.Columns[index].Name, fault);
        }
    }

    string? Fault(SourceTable table, SourceCell[] row, int index)
    {
        var column = table.Schema.Columns[index];
        bool isNumber = column.Type != ColumnType.Str;
        string cell = row[index].Text;
        if (isNumber && !NumberCell.Fits(column.Type, cell))
            return $"\"{cell}\" is no {column.Type.ToString().ToLowerInvariant()}";
        if (cell.Length == 0)
        {
            if (!isNumber)
                return null;
            cell = "0";
        }
        var form = rules.Find(table.Schema.Record, row[0].Text, column.Name);
        if (form is null)
            return isNumber ? null : $"no file of {Rules.Folder} says what this column holds";
        return form.Text switch
        {
            "text" => TextFault(cell),
            "attributes" => First(cell, AttributeFault),
            "polygon" => First(cell, PolygonFault),
            _ => form.Fault(cell, (word, value) => word.StartsWith("m_", StringComparison.Ordinal)
                ? value == row[table.IndexOf(word)].Text ? null : $"{value} differs from {word}"
                : ValueFault(word, value)),
        };
    }

    /// <summary>The first fault that an entry of a list cell has.</summary>
    static string? First(string cell, Func<string, string?> fault) =>
        cell.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(fault).FirstOrDefault(found => found is not null);

    /// <summary>The error of a value at the position of this word of the format.</summary>
    string? ValueFault(string word, string value)
    {
        if (word.Split('|') is { Length: > 1 } choices)
            return choices.Any(choice => ValueFault(choice, value) is null) ? null : $"\"{value}\" is none of {word}";
        switch (word)
        {
            case "int":
                return NumberCell.Fits(ColumnType.I32, value) && value.Length > 0 ? null : $"\"{value}\" is no whole number";
            case "number":
                return NumberCell.Fits(ColumnType.F32, value) && value.Length > 0 ? null : $"\"{value}\" is no number";
            case "name":
                return value.Length > 0 ? null : "a name is missing";
            case "model" or "sprite" or "clip":
                if (!assets.Has(word, value))
                    faults.Warnings.Add($"{word} {value}");
                return null;
        }
        if (!char.IsAsciiLetter(word[0]))
            return NumberCell.F32(value) == NumberCell.F32(word) ? null : $"{value} must be {word}";
        string table = word.TrimEnd('?');
        if (!NumberCell.Fits(ColumnType.I32, value) || value.Length == 0)
            return $"\"{value}\" is no {table} key";
        int key = NumberCell.I32(value);
        return _keys[table].Contains(key) || key == 0 && word != table ? null : $"no {table} row {value}";
    }

    /// <summary>Attributes 61 to 64 raise a skill, whose id is between the attribute and the value.</summary>
    string? AttributeFault(string entry) =>
        (entry.Split(',')[0] is "61" or "62" or "63" or "64" ? s_skillAttribute : s_attribute).Fault(entry, ValueFault);

    string? PolygonFault(string entry)
    {
        string[] numbers = entry.Split(',');
        return numbers.Length < 6 || numbers.Length % 2 != 0
            ? $"\"{entry}\" is no polygon: pairs of column and row, three or more"
            : numbers.Select(number => ValueFault("int", number)).FirstOrDefault(fault => fault is not null);
    }

    static string? TextFault(string text)
    {
        var open = new Stack<string>();
        foreach (Match tag in Tag().Matches(text))
        {
            string kind = tag.Groups["colour"].Success ? "-" : tag.Groups["open"].Value;
            if (kind.Length > 0)
                open.Push(kind);
            else if (!open.TryPop(out string? last) || last != tag.Groups["close"].Value)
                return $"{tag.Value} closes nothing";
        }
        if (open.Count > 0)
            return $"a tag stays open: [{(open.Peek() == "-" ? "-" : "/" + open.Peek())}] is missing";
        try
        {
            CompositeFormat.Parse(text);
            return null;
        }
        catch (FormatException)
        {
            return "a placeholder is broken: {0}, {1} and so on are meant";
        }
    }

    [GeneratedRegex(@"\[(?:(?<colour>[0-9a-fA-F]{6})|(?<open>u)|(?<open>url)=[^\]]*|(?<close>-)|/(?<close>u|url))\]")]
    private static partial Regex Tag();
}
