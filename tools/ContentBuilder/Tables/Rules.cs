using System.Text.RegularExpressions;

namespace Willowgate.ContentBuilder.Tables;

/// What the cells of each column may hold. `tables.rules` has a line a column: the column, a blank, the form.
/// `Map_conditonDef[23].m_function` speaks of the row with the key 23 alone.
sealed partial class Rules
{
    public const string File = "src/Tables/tables.rules";
    static readonly string[] s_wholeCells = ["text", "attributes", "polygon"];
    static readonly string[] s_words = ["int", "number", "name", "model", "sprite", "clip"];

    readonly Dictionary<string, CellForm> _forms = [];

    public Rules(string text, IReadOnlyDictionary<string, SourceTable> tables, Faults faults)
    {
        int number = 0;
        foreach (string line in text.Split('\n'))
        {
            number++;
            if (line.Length == 0 || line[0] == '#')
                continue;
            string[] parts = line.Split(' ', 2);
            var column = Column().Match(parts[0]);
            if (!tables.TryGetValue(column.Groups["table"].Value, out var table) || table.IndexOf(column.Groups["column"].Value) < 0)
            {
                faults.Add(File, number, parts[0], "no such column");
                continue;
            }
            var form = new CellForm(parts.Length > 1 ? parts[1] : "");
            if (s_wholeCells.Contains(form.Text) || form.Words.TrueForAll(word => IsKnown(word, table)))
                _forms[parts[0]] = form;
            else
                faults.Add(File, number, parts[0], $"\"{form.Text}\" has a word without meaning");
        }

        bool IsKnown(string word, SourceTable table) =>
            s_words.Contains(word) || !char.IsAsciiLetter(word[0]) || table.IndexOf(word) >= 0 || tables.ContainsKey(word.TrimEnd('?'));
    }

    public CellForm? Find(string table, string key, string column) =>
        _forms.GetValueOrDefault($"{table}[{key}].{column}") ?? _forms.GetValueOrDefault($"{table}.{column}");

    [GeneratedRegex(@"^(?<table>\w+)(\[-?\d+\])?\.(?<column>\w+)$")]
    private static partial Regex Column();
}
