namespace Willowgate.ContentBuilder.Tables;

/// <summary>Turns the rows of `content/tables` into the table files that the game reads.</summary>
static class TablesStep
{
    public static int Run(Build build)
    {
        var faults = new Faults();
        string folder = Path.Combine(build.Source, "tables");
        foreach (string loose in Directory.GetFiles(folder).Select(file => Path.GetFileName(file)).Where(HoldsRows))
            faults.Errors.Add($"content/tables/{loose}: rows belong in {Path.GetFileNameWithoutExtension(loose)}/FEATURE{Path.GetExtension(loose)}");
        var tables = Read(Files(folder), RuleLines(build.Source), new(build.Target), faults);

        foreach (string error in faults.Errors)
            Console.Error.WriteLine(error);
        if (faults.Warnings.Count > 0)
            Console.WriteLine("Warning: tables name art that does not exist, or a figure without a line in content/art/names: "
                + string.Join(", ", faults.Warnings));
        foreach (string fault in new SupplyCheck(RuleLines(build.Source), tables).Faults(SupplyCheck.Lines(build.Source)))
            Console.WriteLine($"Warning: {fault}");
        if (faults.Errors.Count == 0)
            foreach (var table in tables)
                build.Write($"ConfigFiles/{table.Schema.File}.bytes", TableFile.Bytes(table));
        build.Results.Add($"{tables.Count} tables, {tables.Sum(table => table.Rows.Count)} rows, {faults.Errors.Count} errors");
        return faults.Errors.Count == 0 ? 0 : 1;
    }

    /// <summary>The files that hold rows, named like `ItemDef/Growth.tsv`.</summary>
    public static IEnumerable<(string Name, string[] Lines)> Files(string folder)
    {
        var spots = new Maps.MapSpots(Path.GetFullPath(Path.Combine(folder, "..")));
        return
            from table in Directory.GetDirectories(folder).Order(StringComparer.Ordinal)
            let record = Path.GetFileName(table)
            from path in FeatureFiles.In(table, "*")
            where HoldsRows(path)
            let lines = spots.Resolve(File.ReadAllLines(path))
            select ($"{record}/{Path.GetFileName(path)}", record == "MapconfigDef" ? Maps.MapSizes.Add(lines, folder) : lines);
    }

    /// <summary>The rules of all features below a content folder, without the meanings beside them.</summary>
    public static IEnumerable<SourceLine> RuleLines(string content) =>
        FeatureFiles.Lines(FeatureFiles.In(Path.Combine(content, "rules")))
            .Select(line => line with { File = $"{Rules.Folder}/{Path.GetFileName(line.File)}", Text = line.Text.Split("#")[0].TrimEnd() });

    /// <summary>One table from its files, unchecked.</summary>
    public static SourceTable ReadOne(string folder, string record)
    {
        var table = new SourceTable(GameTables.Schema.Single(schema => schema.Record == record));
        foreach (string file in FeatureFiles.In(Path.Combine(folder, record), "*").Where(HoldsRows))
            table.Read(file, File.ReadAllLines(file), new());
        return table;
    }

    /// <summary>All tables with the rows of these files, unchecked; one without a file has no rows.</summary>
    public static Dictionary<string, SourceTable> Merge(IEnumerable<(string Name, string[] Lines)> files, Faults faults)
    {
        var tables = GameTables.Schema.ToDictionary(schema => schema.Record, schema => new SourceTable(schema));
        foreach (var (name, lines) in files)
        {
            string file = $"content/tables/{name}";
            string record = name.Split('/')[0];
            if (tables.TryGetValue(record, out var table))
                table.Read(file, lines, faults);
            else
                faults.Add(file, 1, record, "no such table");
        }
        return tables;
    }

    /// <summary>The same, checked against the rules.</summary>
    public static IReadOnlyCollection<SourceTable> Read(
        IEnumerable<(string Name, string[] Lines)> files, IEnumerable<SourceLine> rules, Assets assets, Faults faults)
    {
        var tables = Merge(files, faults);
        var check = new TableCheck(tables, new(rules, tables, faults), assets, faults);
        foreach (var table in tables.Values)
            check.Check(table);
        return tables.Values;
    }

    static bool HoldsRows(string file) => Path.GetExtension(file) is ".tsv" or ".txt";
}
