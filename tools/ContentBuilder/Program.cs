namespace Willowgate.ContentBuilder;

static class Program
{
    /// <summary>The steps, in the order in which they build on each other.</summary>
    static readonly Func<Build, int>[] s_steps =
    [
        Art.ArtStep.Run, Art.Figures.FlatStep.Run, Templates.TemplatesStep.Run, Tables.TablesStep.Run, Maps.MapsStep.Run,
        Publish.PublishStep.Run, Publish.PackageStep.Run,
    ];

    static int Main()
    {
        // On Windows the console's own code page may lack Chinese characters.
        Console.OutputEncoding = System.Text.Encoding.UTF8;
        var begun = DateTime.UtcNow;
        string root = Root();
        using var buildLock = Build.Lock(Path.Combine(root, "out", "content"));
        var build = new Build(Path.Combine(root, "content"), Path.Combine(root, "out", "content"), BuildCache.OfUser())
        {
            JobStarted = new Progress().Show,
        };
        build.Unstamp();
        int failed = 0;
        for (int i = 0; i < s_steps.Length && failed == 0; i++)
            failed = Run(s_steps[i], build);
        if (failed == 0)
        {
            build.Stamp(begun);
            Console.WriteLine(build.Made == "" ? "The content is up to date." : $"Files written: {build.Made}.");
        }
        foreach (string result in build.Results)
            Console.WriteLine(result);
        return failed;
    }

    /// <summary>A step may print several faults itself and return 1; one that ends it early is printed here.</summary>
    static int Run(Func<Build, int> step, Build build)
    {
        try
        {
            return step(build);
        }
        catch (Exception error) when (Cause(error) is FormatException or IOException)
        {
            Console.Error.WriteLine(Cause(error).Message);
            return 1;
        }
    }

    // What is painted in parallel fails in several parts, mostly for one reason.
    static Exception Cause(Exception error) => error is AggregateException parts ? Cause(parts.InnerExceptions[0]) : error;

    /// <summary>The checkout that this tool was built in, or the folder that it is called from.</summary>
    static string Root()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (File.Exists(Path.Combine(folder.FullName, "Willowgate.slnx")))
                return folder.FullName;
        return Directory.GetCurrentDirectory();
    }
}
