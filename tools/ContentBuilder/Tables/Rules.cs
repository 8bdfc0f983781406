using System.Text.RegularExpressions;

namespace Willowgate.ContentBuilder.Tables;

/// <summary>What the cells of each column may hold. A file of `content/rules` has one line per column: the column, a blank, the form.
/// `Map_conditonDef[23].m_function` applies to the row with the key 23 alone.</summary>
sealed partial class Rules
{
    public const string Folder = "content/rules";
    static readonly string[] s_wholeCells = ["text", "attributes", "polygon"];
    static readonly string[] s_words = ["int", "number", "name", "model", "sprite", "clip"];

    readonly Dictionary<string, CellForm> _forms = [];

    public Rules(IEnumerable<SourceLine> lines, IReadOnlyDictionary<string, SourceTable> tables, Faults faults)
    {
        var firstLines = new Dictionary<string, SourceLine>();
        foreach (var line in lines)
        {
            string[] parts = line.Text.Split(' ', 2);
            if (!firstLines.TryAdd(parts[0], line))
            {
                faults.Add(line.File, line.Number, parts[0], $"already has a rule in {firstLines[parts[0]].File}:{firstLines[parts[0]].Number}");
                continue;
            }
            var column = Column().Match(parts[0]);
            if (!tables.TryGetValue(column.Groups["table"].Value, out var table) || table.IndexOf(column.Groups["column"].Value) < 0)
            {
                faults.Add(line.File, line.Number, parts[0], "no such column");
                continue;
            }
            var form = new CellForm(parts.Length > 1 ? parts[1] : "");
            if (s_wholeCells.Contains(form.Text) || form.Words.TrueForAll(word => IsKnown(word, table)))
                _forms[parts[0]] = form;
            else
                faults.Add(line.File, line.Number, parts[0], $"\"{form.Text}\" has a word without meaning");
        }

        bool IsKnown(string word, SourceTable table) => word.Contains('|')
            ? word.Split('|').All(choice => IsKnown(choice, table))
            : s_words.Contains(word) || !char.IsAsciiLetter(word[0]) || table.IndexOf(word) >= 0 || tables.ContainsKey(word.TrimEnd('?'));
    }

    public CellForm? Find(string table, string key, string column) =>
        _forms.GetValueOrDefault($"{table}[{key}].{column}") ?? _forms.GetValueOrDefault($"{table}.{column}");

    [GeneratedRegex(@"^(?<table>\w+)(\[-?\d+\])?\.(?<column>\w+)$")]
    private static partial Regex Column();
}
