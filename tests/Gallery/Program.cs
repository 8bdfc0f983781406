/*
 * Runs the gallery and the benchmarks from the command line. `Main` picks a mode by the shape of
 * the arguments, and its result is the exit code: 0 for success, 1 when a scene or benchmark
 * fails, 2 for a wrong name or usage. Each mode that starts the client first makes a `ScratchData`
 * and gives its folder to `App.Start`. Scenes come from `Scene.All`, benchmarks from the methods
 * marked with `BenchmarkAttribute`.
 */
using System.Reflection;

namespace Willowgate.Gallery;

static class Program
{
    /// <summary>The assemblies whose components templates and scenes may use.</summary>
    static readonly Assembly[] s_assemblies = [typeof(Program).Assembly, Assembly.Load("Willowgate")];

    /// <summary>
    /// The order of the arms matters. `--shoot out` alone must meet the whole gallery before the
    /// arm with names, which would also match with none. A share takes every count-th scene:
    /// `--share 1 4 out` draws those at 1, 5, 9 and so on, so shares 0 to 3 cover each scene once.
    /// </summary>
    static int Main(string[] args) => args switch
    {
        ["bench", .. var names] => Measure(names),
        ["gallery", "--list", ..] => List(),
        ["gallery", "--shoot", var folder] => WholeGallery.Draw(folder),
        ["gallery", "--check", .. var names] => Check([.. Scene.All.Where(scene => names.Length == 0 || names.Any(scene.StartsWith))]),
        ["gallery", "--share", var share, var count, var folder] =>
            Draw(folder, [.. Scene.All.Where((_, index) => index % int.Parse(count) == int.Parse(share))], isShare: true),
        ["gallery", "--shoot", var folder, .. var names] => Draw(folder, names),
        ["gallery", .. var names] when names.Length < 2 => Show(names.FirstOrDefault()),
        _ => Explain(),
    };

    /// <summary>Scenes and benchmarks must not touch what the player has saved.</summary>
    sealed class ScratchData : IDisposable
    {
        public string Folder { get; } = Directory.CreateTempSubdirectory("willowgate").FullName;

        /// <summary>
        /// Runs when the `using` scope ends, after the mode's result has been worked out.
        /// </summary>
        public void Dispose() => Directory.Delete(Folder, recursive: true);
    }

    static int Explain()
    {
        Console.Error.WriteLine("gallery [SCENE] | gallery --list | gallery --shoot FOLDER [PREFIX ...] | gallery --check [PREFIX ...] | bench NAME ...");
        return 2;
    }

    static int List()
    {
        foreach (var scene in Scene.All)
            Console.WriteLine(scene.Name);
        return 0;
    }

    static int Draw(string folder, string[] names)
    {
        Scene[] scenes = [.. Scene.All.Where(scene => names.Any(scene.StartsWith))];
        // A prefix that fits no scene stops the run before anything is drawn, even if others fit.
        string[] unknown = [.. names.Where(name => !scenes.Any(scene => scene.StartsWith(name)))];
        return unknown.Length > 0 ? Unknown(unknown, Scene.All.Select(scene => scene.Name)) : Draw(folder, scenes, isShare: false);
    }

    static int Draw(string folder, Scene[] scenes, bool isShare)
    {
        using var data = new ScratchData();
        App.Start(new() { Title = "Gallery", ClockByHand = true, DataFolder = data.Folder, Assemblies = s_assemblies });
        AssetKind.KeptAtlasTextures = [];
        // Comes after `App.Start`, since a `Shoot` takes hold of the platform's renderer as it is
        // built.
        var shoot = new Shoot(folder);
        return shoot.All(scenes, isShare) ? 0 : 1;
    }

    /// <summary>Only the measures of `LayoutCheck`, which need no window.</summary>
    static int Check(Scene[] scenes)
    {
        using var data = new ScratchData();
        App.Start(new() { Headless = true, DataFolder = data.Folder, Assemblies = s_assemblies });
        // The faults are gathered after `Play` and before `End` disposes of the host, because
        // arguments are evaluated first.
        return Scene.Report(scenes, scene => Scene.End(scene.Play(), LayoutCheck.Faults())) == 0 ? 0 : 1;
    }

    static int Measure(string[] names)
    {
        var known = Scene.Marked<BenchmarkAttribute>().ToDictionary(found => found.Mark.Name);
        // No names at all also ends here, and so lists the benchmarks there are.
        if (names.Length == 0 || names.Any(name => !known.ContainsKey(name)))
            return Unknown(names.Where(name => !known.ContainsKey(name)), known.Keys);
        bool failed = false;
        foreach (string name in names)
        {
            var (mark, method) = known[name];
            using var data = new ScratchData();
            // Each benchmark has its own start and its own data folder, which is deleted at the
            // end of the turn, after `App.Reset`.
            App.Start(new() { Title = name, Headless = !mark.Window, Width = 1920, Height = 1080, DataFolder = data.Folder, Assemblies = s_assemblies });
            var bench = new Bench();
            try
            {
                // The marked method must be static, take one `Bench` and return nothing, or no
                // delegate can be made.
                method.CreateDelegate<Action<Bench>>()(bench);
            }
            catch (DriverException e)
            {
                bench.Fail(e.Message);
            }
            App.Reset();
            // One failure doesn't stop the benchmarks that follow, but the exit code remembers it.
            failed |= bench.Failed;
        }
        return failed ? 1 : 0;
    }

    static int Unknown(IEnumerable<string> asked, IEnumerable<string> known)
    {
        Console.Error.WriteLine($"Not known: {string.Join(", ", asked)}. There are: {string.Join(", ", known.Order(StringComparer.Ordinal))}");
        return 2;
    }

    static int Show(string? name)
    {
        // Here the name must be exact, not a prefix. Without one the first scene is chosen.
        int chosen = name is null ? 0 : Array.FindIndex([.. Scene.All], scene => scene.Name == name);
        if (chosen < 0)
            return Unknown([name!], Scene.All.Select(scene => scene.Name));
        // Attached before the start, so that messages from starting up are printed too.
        Log.Written += (kind, text, stack) => Console.WriteLine($"{kind}: {(kind == LogKind.Exception ? stack : text)}");
        using var data = new ScratchData();
        App.Start(new() { Title = "Gallery", DataFolder = data.Folder, Assemblies = s_assemblies });
        Viewer.Choose(chosen);
        App.Run();
        return 0;
    }
}
