namespace Willowgate.ContentBuilder;

static class Program
{
    /// The steps by name, in the order in which they build on each other.
    static readonly (string Name, Func<Build, int> Run)[] s_steps =
    [
        ("art", Art.ArtStep.Run),
        ("templates", Templates.TemplatesStep.Run),
        ("tables", Tables.TablesStep.Run),
        ("maps", Maps.MapsStep.Run),
        ("publish", Publish.PublishStep.Run),
        ("package", Publish.PackageStep.Run),
    ];

    static int Main(string[] args)
    {
        string root = Root();
        var build = new Build(Path.Combine(root, "content"), Path.Combine(root, "out", "content"));
        int failed = 0;
        foreach (var (name, run) in s_steps)
            if (failed == 0 && (args.Length == 0 || args.Contains(name)))
                failed = run(build);
        if (failed == 0)
            Console.WriteLine(build.Made == "" ? "Nothing has changed." : $"Made {build.Made}.");
        foreach (string result in build.Results)
            Console.WriteLine(result);
        return failed;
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
