namespace Engine;

/// The program's folders. None ends with a separator.
public static class Files
{
    /// Own, writable.
    public static string Data { get; private set; } = "";

    /// Built content, read only.
    public static string Content { get; private set; } = "";

    /// Where the program lies.
    public static string App => Path.TrimEndingDirectorySeparator(AppContext.BaseDirectory);

    internal static void Start(AppOptions options)
    {
        Content = options.ContentFolder ?? Built() ?? Path.Combine(App, "content");
        Data = options.DataFolder ?? Environment.GetEnvironmentVariable("WILLOWGATE_DATA")
            ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Willowgate");
    }

    /// In a source checkout the content builder's output is used as it lies.
    static string? Built()
    {
        for (var folder = new DirectoryInfo(App); folder is not null; folder = folder.Parent)
            if (File.Exists(Path.Combine(folder.FullName, "Willowgate.slnx")))
                return Path.Combine(folder.FullName, "out", "content");
        return null;
    }
}
