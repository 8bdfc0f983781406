namespace Willowgate.ContentBuilder;

static class Program
{
    /// The steps by name, in the order in which they build on each other.
    static readonly (string Name, Func<Build, int> Run)[] s_steps =
    [
        ("art", Art.ArtStep.Run),
        ("templates", Templates.TemplatesStep.Run),
        ("tables", Tables.TablesStep.Run),
    ];

    static int Main(string[] args)
    {
        string root = Root();
        var build = new Build(Path.Combine(root, "content"), Path.Combine(root, "out", "content"));
        foreach (var (name, run) in s_steps)
            if (args.Length == 0 || args.Contains(name))
            {
                int failed = run(build);
                if (failed != 0)
                    return failed;
            }
        Console.WriteLine(build.Made == "" ? "Nothing has changed." : $"Made {build.Made}.");
        return 0;
    }

    /// The checkout that this tool was built in, or the folder that it is called from.
    static string Root()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (File.Exists(Path.Combine(folder.FullName, "Willowgate.slnx")))
                return folder.FullName;
        return Directory.GetCurrentDirectory();
    }
}
