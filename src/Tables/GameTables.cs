namespace Willowgate.Tables;

/// <summary>All tables of the game. Features read a row through its manager: `ItemDefManager.GetDataByID(id)`.</summary>
public static partial class GameTables
{
    /// <summary>The columns of every table.</summary>
    public static IReadOnlyList<TableSchema> Schema => field ??= ReadSchema();

    /// <summary>Where a broken cell is reported, once each.</summary>
    public static Action<string> Log { get; set; } = Console.Error.WriteLine;

    /// <summary>Loads every table by the name of its file ("ItemDef.bytes") and returns the errors. A valid file replaces the table's rows.
    /// One that is missing or broken leaves its table as it was.</summary>
    public static IReadOnlyList<string> Load(Func<string, byte[]?> read)
    {
        var faults = new List<string>();
        foreach (var (file, load) in s_files)
            try
            {
                if (read(file) is { } bytes)
                    load(bytes);
                else
                    faults.Add($"{file} is missing");
            }
            catch (InvalidDataException error)
            {
                faults.Add($"{file}: {error.Message}");
            }
        return faults;
    }

    static List<TableSchema> ReadSchema()
    {
        using var text = new StreamReader(typeof(GameTables).Assembly.GetManifestResourceStream("tables.schema")!);
        return TableSchema.Parse(text.ReadToEnd());
    }
}
