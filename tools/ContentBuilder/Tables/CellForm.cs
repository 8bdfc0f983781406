using System.Text.RegularExpressions;

namespace Willowgate.ContentBuilder.Tables;

/// <summary>The format of a column's cells, written like such a cell: `MapDef,int,int` or `ItemDef,int[,int];…`. "…" repeats what precedes it, brackets mark
/// optional parts. Each word is the type of the value at its position.</summary>
sealed partial class CellForm
{
    readonly Regex _pattern;

    public CellForm(string text)
    {
        Text = text;
        bool manyEntries = text.EndsWith(";…");
        string entry = Token().Replace(manyEntries ? text[..^2] : text, token => token.Value switch
        {
            "[" => "(?:",
            "]" => ")?",
            _ => AddWord(token.Groups["word"].Value, token.Value.EndsWith('…')),
        });
        _pattern = new(manyEntries ? $"^{entry}(?:;+{entry})*$" : $"^{entry}$", RegexOptions.CultureInvariant);
    }

    public string Text { get; }

    public List<string> Words { get; } = [];

    /// <summary>The cell's error, or null. `check` returns the error of one value at the position of `word`.</summary>
    public string? Fault(string cell, Func<string, string, string?> check)
    {
        var match = _pattern.Match(cell.Trim(';'));
        if (!match.Success)
            return $"\"{cell}\" is not of the form {Text}";
        for (int index = 0; index < Words.Count; index++)
            foreach (Capture value in match.Groups[$"v{index}"].Captures)
                if (check(Words[index], value.Value) is { } fault)
                    return fault;
        return null;
    }

    /// <summary>The values of the cell at the positions of `word`; none if the cell is not of this form.</summary>
    public IEnumerable<string> ValuesOf(string cell, string word)
    {
        var match = _pattern.Match(cell.Trim(';'));
        return
            from known in Words.Index()
            where known.Item.TrimEnd('?') == word
            from value in match.Groups[$"v{known.Index}"].Captures
            select value.Value;
    }

    string AddWord(string word, bool many)
    {
        string value = $"(?<v{Words.Count}>[^,;]*)";
        Words.Add(word);
        return many ? $"{value}(?:,{value})*" : value;
    }

    [GeneratedRegex(@"\[|\]|(?<word>[\w?.|-]+)(,…)?")]
    private static partial Regex Token();
}
