namespace Willowgate.ContentBuilder.Tables;

/// Turns the rows of `content/tables` into the table files that the game reads.
static class TablesStep
{
    public static int Run(Build build)
    {
        var faults = new Faults();
        var tables = Read(Files(Path.Combine(build.Source, "tables")), new(build.Target), faults);

        foreach (string error in faults.Errors)
            Console.Error.WriteLine(error);
        if (faults.Warnings.Count > 0)
            Console.WriteLine($"{faults.Warnings.Count} warnings, nothing there yet for {string.Join(", ", faults.Warnings)}");
        if (faults.Errors.Count == 0)
            foreach (var table in tables)
                build.Write($"ConfigFiles/{table.Schema.File}.bytes", TableFile.Bytes(table));
        build.Results.Add($"{tables.Count} tables, {tables.Sum(table => table.Rows.Count)} rows, {faults.Errors.Count} errors");
        return faults.Errors.Count == 0 ? 0 : 1;
    }

    /// The files of a folder that hold rows.
    public static IEnumerable<(string Name, string[] Lines)> Files(string folder) =>
        from spots in new[] { new Maps.MapSpots(Path.Combine(folder, "..")) }
        from path in Directory.GetFiles(folder).Order(StringComparer.Ordinal)
        where Path.GetExtension(path) is ".tsv" or ".txt"
        let name = Path.GetFileName(path)
        let lines = spots.Resolve(File.ReadAllLines(path))
        select (name, name == "MapconfigDef.tsv" ? Maps.MapSizes.Add(lines, folder) : lines);

    /// All tables with the rows of these files, checked; one without a file has no rows.
    public static IReadOnlyCollection<SourceTable> Read(IEnumerable<(string Name, string[] Lines)> files, Assets assets, Faults faults)
    {
        var tables = GameTables.Schema.ToDictionary(schema => schema.Record, schema => new SourceTable(schema));
        foreach (var (name, lines) in files)
        {
            string file = $"content/tables/{name}";
            string record = Path.GetFileNameWithoutExtension(name);
            if (tables.TryGetValue(record, out var table))
                table.Read(file, lines, faults);
            else
                faults.Add(file, 1, record, "no such table");
        }
        var check = new TableCheck(tables, new(RulesText(), tables, faults), assets, faults);
        foreach (var table in tables.Values)
            check.Check(table);
        return tables.Values;
    }

    static string RulesText()
    {
        using var text = new StreamReader(typeof(TablesStep).Assembly.GetManifestResourceStream("tables.rules")!);
        return text.ReadToEnd();
    }
}
