namespace Willowgate;

/// <summary>Loads all tables and texts: before the first window, and again once the hot update has delivered new ones.</summary>
public static class Configure
{
    static readonly HashSet<string> s_reported = [];

    /// <summary>Finds a table file by its name; null if there is none. Downloaded resources take
    /// priority once they are registered here.</summary>
    public static Func<string, byte[]?> Read { get; set; } = ReadBuiltIn;

    public static void LoadConfigure()
    {
        GameTables.Log = Log.Error;
        foreach (string fault in GameTables.Load(Read))
            if (s_reported.Add(fault))
                Log.Error(fault);
        LanguageManager.instance.Load();
    }

    public static byte[]? ReadBuiltIn(string file)
    {
        string path = Path.Combine(Files.Content, "ConfigFiles", file);
        return Files.Exists(path) ? Files.Read(path) : null;
    }
}
