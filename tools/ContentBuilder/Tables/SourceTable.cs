namespace Willowgate.ContentBuilder.Tables;

/// <summary>The text of one cell, and its source location.</summary>
readonly record struct SourceCell(string Text, string File, int Line)
{
    public string Place => $"{File}:{Line}";
}

/// <summary>The rows of one table as written in `content/tables`.</summary>
sealed class SourceTable(TableSchema schema)
{
    /// <summary>This table has one row, to which each file adds columns.</summary>
    const string OneRowTable = "GlobalVariableDef";

    public TableSchema Schema { get; } = schema;

    /// <summary>A cell for each column; where the file has none it is empty.</summary>
    public List<SourceCell[]> Rows { get; } = [];

    public int IndexOf(string column) => Schema.Columns.FindIndex(known => known.Name == column);

    /// <summary>Adds the rows of a file.</summary>
    public void Read(string file, string[] lines, Faults faults)
    {
        if (file.EndsWith(".tsv", StringComparison.Ordinal))
            ReadRows(file, lines, faults);
        else
            ReadColumnLines(file, lines, faults);
    }

    /// <summary>A first line of column names, then one row per line, tabs between the cells.</summary>
    void ReadRows(string file, string[] lines, Faults faults)
    {
        if (lines.Length == 0)
            return;
        string[] names = lines[0].Split('\t');
        int[] columns = [.. names.Select(IndexOf)];
        foreach (string name in names.Where(name => IndexOf(name) < 0))
            faults.Add(file, 1, name, "no such column");
        for (int index = 1; index < lines.Length; index++)
        {
            if (lines[index].Length == 0 || lines[index][0] == '#')
                continue;
            string[] cells = lines[index].Split('\t');
            if (cells.Length > names.Length)
                faults.Add(file, index + 1, names[^1], $"{cells.Length - names.Length} cells too many");
            var row = AddRow(file, index + 1);
            for (int cell = 0; cell < Math.Min(cells.Length, names.Length); cell++)
                if (columns[cell] >= 0)
                    row[columns[cell]] = new(cells[cell], file, index + 1);
        }
    }

    /// <summary>One `column = value` per line, an empty line between rows.</summary>
    void ReadColumnLines(string file, string[] lines, Faults faults)
    {
        SourceCell[]? row = null;
        for (int index = 0; index < lines.Length; index++)
        {
            if (lines[index].Length == 0)
            {
                row = null;
                continue;
            }
            if (lines[index][0] == '#')
                continue;
            string[] parts = lines[index].Split('=', 2, StringSplitOptions.TrimEntries);
            row ??= Schema.Record == OneRowTable && Rows.Count > 0 ? Rows[0] : AddRow(file, index + 1);
            int column = parts.Length == 2 ? IndexOf(parts[0]) : -1;
            if (column < 0)
                faults.Add(file, index + 1, parts[0], "no such column");
            else if (row[column].Text.Length > 0)
                faults.Add(file, index + 1, parts[0], $"already set in {row[column].Place}");
            else
                row[column] = new(parts[1], file, index + 1);
        }
    }

    SourceCell[] AddRow(string file, int line)
    {
        var row = new SourceCell[Schema.Columns.Count];
        Array.Fill(row, new("", file, line));
        Rows.Add(row);
        return row;
    }
}
