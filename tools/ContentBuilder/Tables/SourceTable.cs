namespace Willowgate.ContentBuilder.Tables;

/// What a person wrote into one column of one row, and where.
readonly record struct SourceCell(string Text, int Line);

/// The rows of one table as they stand in `content/tables`.
sealed class SourceTable(TableSchema schema)
{
    public TableSchema Schema { get; } = schema;

    /// The file, as messages name it.
    public string File { get; private set; } = "";

    /// A cell for each column; where the file has none it is empty.
    public List<SourceCell[]> Rows { get; } = [];

    public int IndexOf(string column) => Schema.Columns.FindIndex(known => known.Name == column);

    public void Read(string file, string[] lines, Faults faults)
    {
        File = file;
        if (file.EndsWith(".tsv", StringComparison.Ordinal))
            ReadRows(lines, faults);
        else
            ReadUpright(lines, faults);
    }

    /// A first line of column names, then a row a line, tabs between the cells.
    void ReadRows(string[] lines, Faults faults)
    {
        if (lines.Length == 0)
            return;
        string[] names = lines[0].Split('\t');
        int[] columns = [.. names.Select(IndexOf)];
        foreach (string name in names.Where(name => IndexOf(name) < 0))
            faults.Add(File, 1, name, "no such column");
        for (int index = 1; index < lines.Length; index++)
        {
            if (lines[index].Length == 0)
                continue;
            string[] cells = lines[index].Split('\t');
            if (cells.Length > names.Length)
                faults.Add(File, index + 1, names[^1], $"{cells.Length - names.Length} cells too many");
            var row = AddRow(index + 1);
            for (int cell = 0; cell < Math.Min(cells.Length, names.Length); cell++)
                if (columns[cell] >= 0)
                    row[columns[cell]] = new(cells[cell], index + 1);
        }
    }

    /// One `column = value` a line, an empty line between rows.
    void ReadUpright(string[] lines, Faults faults)
    {
        SourceCell[]? row = null;
        for (int index = 0; index < lines.Length; index++)
        {
            if (lines[index].Length == 0)
            {
                row = null;
                continue;
            }
            string[] parts = lines[index].Split('=', 2, StringSplitOptions.TrimEntries);
            row ??= AddRow(index + 1);
            if (parts.Length == 2 && IndexOf(parts[0]) is >= 0 and int column)
                row[column] = new(parts[1], index + 1);
            else
                faults.Add(File, index + 1, parts[0], "no such column");
        }
    }

    SourceCell[] AddRow(int line)
    {
        var row = new SourceCell[Schema.Columns.Count];
        Array.Fill(row, new("", line));
        Rows.Add(row);
        return row;
    }
}
