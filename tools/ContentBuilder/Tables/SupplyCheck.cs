namespace Willowgate.ContentBuilder.Tables;

/// <summary>Finds the items that something costs and that no shop, drop or reward supplies. `content/supply` says which columns are which.</summary>
sealed class SupplyCheck(IEnumerable<SourceLine> rules, IReadOnlyCollection<SourceTable> tables)
{
    const string Folder = "supply", ItemWord = "ItemDef";

    /// <summary>The columns whose rule in `content/rules` names items.</summary>
    readonly Dictionary<string, CellForm> _itemColumns = rules
        .Select(line => line.Text.Split(' ', 2))
        .Where(parts => parts.Length == 2 && parts[1].Contains(ItemWord, StringComparison.Ordinal))
        .DistinctBy(parts => parts[0])
        .ToDictionary(parts => parts[0], parts => new CellForm(parts[1]));

    public static IEnumerable<SourceLine> Lines(string content) => FeatureFiles.Lines(FeatureFiles.In(Path.Combine(content, Folder)));

    /// <summary>A line for each such item, with the first place that asks for it. Also one for each invalid line, and for
    /// each item column without a line.</summary>
    public List<string> Faults(IEnumerable<SourceLine> lines)
    {
        List<string> faults = [];
        Dictionary<int, string> costs = [];
        HashSet<int> supplied = [];
        HashSet<string> listed = [];
        foreach (var line in lines)
        {
            string place = $"content/{Folder}/{Path.GetFileName(line.File)}:{line.Number}";
            if (line.Text.Split(' ', 3) is not [("cost" or "supply" or "other") and var kind, var source, ..] || ItemsOf(source, place) is not { } items)
            {
                faults.Add($"{place}: \"{line.Text}\" names no column and no item");
                continue;
            }
            listed.Add(source);
            if (kind == "supply")
                supplied.UnionWith(items.Select(item => item.Id));
            if (kind == "cost")
                items.ForEach(item => costs.TryAdd(item.Id, item.Place));
        }
        faults.AddRange(_itemColumns.Keys.Except(listed).Select(column => $"content/{Folder}: {column} holds items and needs a line: cost, supply or other"));
        faults.AddRange(costs.Where(cost => !supplied.Contains(cost.Key)).Select(cost => $"{cost.Value}: nothing supplies item {cost.Key}"));
        return faults;
    }

    /// <summary>One item id, or the items of `TABLE.COLUMN` or `TABLE[KEY].COLUMN`; null when `source` is none of these.</summary>
    List<(int Id, string Place)>? ItemsOf(string source, string place)
    {
        if (int.TryParse(source, out int item))
            return [(item, place)];
        if (source.Split(['[', ']', '.'], StringSplitOptions.RemoveEmptyEntries) is not [var record, .. var key, var name]
            || tables.FirstOrDefault(table => table.Schema.Record == record) is not { } table || table.IndexOf(name) is not (>= 0 and var column))
            return null;
        var form = _itemColumns.GetValueOrDefault(source);
        return
        [
            .. from row in table.Rows
               where key.Length == 0 || row[0].Text == key[0]
               from value in form?.ValuesOf(row[column].Text, ItemWord) ?? FirstOfEachEntry(row[column].Text)
               let id = int.TryParse(value, out int number) ? number : 0
               where id > 0
               select (id, $"{row[column].Place} {name}"),
        ];
    }

    static IEnumerable<string> FirstOfEachEntry(string cell) => cell.Split(';').Select(entry => entry.Split(',')[0]);
}
