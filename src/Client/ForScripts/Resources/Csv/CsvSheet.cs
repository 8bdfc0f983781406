using System.Globalization;

namespace Willowgate;

/// <summary>A comma-separated table, its rows by primary key in the order of the text. Lines end with "\r\n" and the first holds the
/// headers, which are case-insensitive. There is no quoting.</summary>
[Scripted]
public sealed class CsvSheet : OrderedDictionary<string, CsvRow>
{
    const string LineEnd = "\r\n", MemoryPath = "/memory/LoadString";

    readonly Dictionary<string, int> _headLengths = [];
    readonly Dictionary<string, ILookup<string, CsvRow>> _indexes = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Column numbers by header.</summary>
    public Dictionary<string, int> HeadsMap { get; } = new(StringComparer.OrdinalIgnoreCase);

    public string FileName { get; set; } = "";
    public string FullPathName { get; set; } = "";
    public string PrimaryKey { get; set; } = "";
    public string[] Heads { get; set; } = [];

    /// <summary>A missing file gives an empty sheet.</summary>
    public static CsvSheet LoadCsv(string path, string primaryKey) => LoadCsv(null, path, primaryKey);

    public static CsvSheet LoadCsv(Bundle? bundle, string csvName, string primaryKey)
    {
        var sheet = Begin("load_csv_file:", csvName, primaryKey);
        if (AssetLoader.Read<TextFile>(csvName, bundle) is { } file)
            sheet.Parse(Path.GetFileNameWithoutExtension(file.Name), file.Text);
        else
            Viviri.LogError("csv", $"File not found: {csvName}");
        return sheet;
    }

    public static CsvSheet LoadString(string str, string primaryKey)
    {
        var sheet = Begin("load_from_string:", MemoryPath, primaryKey);
        sheet.Parse("LoadString", str);
        return sheet;
    }

    public static string[] ParseLine(string line) => line.Split(',');

    /// <summary>Whether the row has every value of the rule. White space around either is ignored.</summary>
    public static bool Compare(CsvRow row, CsvHash rule) => rule.All(wanted => row.Get(wanted.Key).Trim() == TextOf(wanted.Value).Trim());

    public CsvRow[] Query_Sync(CsvHash rule) => [.. Values.Where(row => Compare(row, rule))];
    public CsvRow[] Query_Sync(string key1, object? value1, params object?[] args) => Query_Sync(CsvHash.Set(key1, value1, args));
    public CsvRow? QueryOne_Sync(CsvHash rule) => Values.FirstOrDefault(row => Compare(row, rule));
    public CsvRow? QueryOne_Sync(string key1, object? value1, params object?[] args) => QueryOne_Sync(CsvHash.Set(key1, value1, args));

    /// <summary>Indexes the rows as they are now; later changes do not reach the index.</summary>
    public void AddIndex(string indexName, string field1, params string[] fields)
    {
        if (_indexes.ContainsKey(indexName))
            LogError("索引重复", indexName);
        else
            _indexes[indexName] = Values.ToLookup(row => string.Join(':', fields.Prepend(field1).Select(row.Get)));
    }

    /// <summary>Null when no row has these values.</summary>
    public CsvRow[]? QueryByIndex(string indexName, object? fieldValue1, params object?[] fieldValues)
    {
        if (!_indexes.TryGetValue(indexName, out var index))
        {
            LogError("索引不存在", indexName);
            return null;
        }
        string key = string.Join(':', fieldValues.Prepend(fieldValue1).Select(TextOf));
        return index.Contains(key) ? [.. index[key]] : null;
    }

    public CsvRow? QueryOneByIndex(string indexName, object? fieldValue1, params object?[] fieldValues) =>
        QueryByIndex(indexName, fieldValue1, fieldValues)?[0];

    /// <summary>The row keeps its position and its cells.</summary>
    public bool RenameKey(string primaryKeyOld, string primaryKeyNew)
    {
        if (!TryGetValue(primaryKeyOld, out var row) || ContainsKey(primaryKeyNew))
            return false;
        SetAt(IndexOf(primaryKeyOld), primaryKeyNew, row);
        return true;
    }

    public void Delete(string primaryKey) => Remove(primaryKey);

    /// <summary>The width of a column in traces. It only grows.</summary>
    public int __get_head_len__(string head) => _headLengths.GetValueOrDefault(head, StringUtil.TrueLength(head));
    public void __set_head_len__(string head, int len) => _headLengths[head] = Math.Max(_headLengths.GetValueOrDefault(head, len), len);

    public void Trace() => Viviri.Log(ToTraceString());

    public string ToTraceString() => TraceHeading() + string.Concat(Values.Select(row => $"{row}\n"));

    public override string ToString() => string.Join(',', Heads) + LineEnd + string.Concat(Values.Select(row => row + LineEnd));

    internal static string TextOf(object? value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    internal string Align(string[] cells) =>
        string.Concat(Heads.Zip(cells, (head, cell) => $"{StringUtil.AlignLength(cell, __get_head_len__(head), ' ')}\t"));

    internal string TraceHeading()
    {
        string heads = Align(Heads);
        return $"{heads}\n{StringUtil.Create(StringUtil.TrueLength(heads), '-')}\n";
    }

    internal void LogError(string problem, string subject) => Viviri.LogError("csv", $"{problem}: \"{subject}\" | CSV File:{FullPathName}");

    static CsvSheet Begin(string logPrefix, string path, string primaryKey)
    {
        if (ResMan.IOLog)
            Viviri.LogWarning("IO", logPrefix + path);
        return new() { FullPathName = path, PrimaryKey = primaryKey };
    }

    void Parse(string name, string text)
    {
        FileName = name;
        if (text.Split(LineEnd) is not [{ Length: > 0 } heads, _, ..] lines)
        {
            LogError("缺少表头", name);
            return;
        }
        ReadHeads(heads);
        string[][] rows = [.. lines.Skip(1).Where(line => line.Length > 0).Select(ParseLine)];
        if (Array.Find(rows, cells => cells.Length < Heads.Length) is { } tooShort)
            LogError("缺少单元格", string.Join(',', tooShort));
        foreach (var row in rows.Select(cells => new CsvRow(this, cells)))
            if (!TryAdd(row.Get(PrimaryKey), row))
                LogError("主键重复", row.Get(PrimaryKey));
    }

    void ReadHeads(string line)
    {
        Heads = ParseLine(line);
        foreach (var (column, head) in Heads.Index())
        {
            __set_head_len__(head, StringUtil.TrueLength(head));
            if (!HeadsMap.TryAdd(head, column))
                LogError("字段重复", head);
        }
    }
}

/// <summary>A query: the wanted values by header.</summary>
[Scripted]
public sealed class CsvHash : Dictionary<string, object?>
{
    /// <summary>`args` holds further header and value pairs; an unpaired last one is ignored.</summary>
    public static CsvHash Set(string key1, object? value1, params object?[] args)
    {
        var rule = new CsvHash { [key1] = value1 };
        for (int i = 0; i + 1 < args.Length; i += 2)
            rule[CsvSheet.TextOf(args[i])] = CsvSheet.TextOf(args[i + 1]);
        return rule;
    }
}
