namespace Willowgate.ContentBuilder.Tables;

/// Finds the items that something costs and that no shop, drop or reward supplies. `content/supply` says which columns are which.
static class SupplyCheck
{
    public const string Folder = "supply";

    /// A line for each such item, with the first place that asks for it. Also a line for each entry of `content/supply` that means nothing.
    public static List<string> Unsupplied(IEnumerable<SourceLine> lines, IReadOnlyCollection<SourceTable> tables)
    {
        List<string> found = [];
        Dictionary<int, string> costs = [];
        HashSet<int> supplied = [];
        foreach (var line in lines)
        {
            string place = $"content/{Folder}/{Path.GetFileName(line.File)}:{line.Number}";
            if (line.Text.Split(' ', 3) is not [("cost" or "supply") and var kind, var source, ..] || ItemsOf(source, place, tables) is not { } items)
                found.Add($"{place}: \"{line.Text}\" names no column and no item");
            else if (kind == "supply")
                supplied.UnionWith(items.Select(item => item.Id));
            else
                items.ForEach(item => costs.TryAdd(item.Id, item.Place));
        }
        return [.. found, .. costs.Where(cost => !supplied.Contains(cost.Key)).Select(cost => $"{cost.Value}: nothing supplies item {cost.Key}")];
    }

    public static IEnumerable<SourceLine> Lines(string content) => FeatureFiles.Lines(FeatureFiles.In(Path.Combine(content, Folder)));

    /// One item id, or the first number of each entry in a column; null when `source` is neither.
    static List<(int Id, string Place)>? ItemsOf(string source, string place, IReadOnlyCollection<SourceTable> tables)
    {
        if (int.TryParse(source, out int item))
            return [(item, place)];
        if (source.Split('.') is not [var record, var name] || tables.FirstOrDefault(table => table.Schema.Record == record) is not { } table
            || table.IndexOf(name) is not (>= 0 and var column))
            return null;
        return
        [
            .. from row in table.Rows
               from entry in row[column].Text.Split(';')
               let id = int.TryParse(entry.Split(',')[0], out int number) ? number : 0
               where id > 0
               select (id, $"{row[column].Place} {name}"),
        ];
    }
}
