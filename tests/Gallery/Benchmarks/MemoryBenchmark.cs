using System.Diagnostics;
using Willowgate.Tables;

namespace Willowgate.Gallery;

/// <summary>Ten rounds of opening every window, visiting every map and changing role; and a long evening among many others. The practice
/// server's memory is counted too.</summary>
static class MemoryBenchmark
{
    const int Rounds = 10, BaseRound = 2;
    const double MostGrowth = 1.1, MostProcessMegabytes = 800, Megabyte = 1 << 20;

    const int FirstCrowd = 200, Crowd = 100, CrowdRounds = 14, MapsInRound = 8;
    const double MostProcessGrowth = 1.05;

    readonly record struct Usage(double Heap, int Textures, int Objects);

    [Benchmark("memory")]
    static void Measure(Bench bench)
    {
        using var game = new Driver(Bench.PlayedWindow);
        // As for a player: workers read, and all code is compiled in advance.
        Assets.ReadsAhead = true;
        Screen.Drawn = false;
        List<Usage> usages = [];
        for (int round = 1; round <= Rounds; round++)
        {
            PlayRound(game, round % 2 == 0 ? SampleRole.Mage : SampleRole.Taoist);
            var usage = Collect(game);
            usages.Add(usage);
            Bench.Tell($"round {round}: {usage.Textures} textures, {usage.Objects} objects, heap {usage.Heap:0.0} MB "
                + $"in {GC.GetGCMemoryInfo().TotalCommittedBytes / Megabyte:0} MB committed, process", Environment.WorkingSet / Megabyte, "MB");
        }
        var (first, last) = (usages[BaseRound - 1], usages[^1]);
        bench.Count($"managed heap, against round {BaseRound}", last.Heap / first.Heap, MostGrowth, "times");
        bench.Count($"textures, against round {BaseRound}", (double)last.Textures / first.Textures, MostGrowth, "times");
        bench.Count($"scene objects, against round {BaseRound}", (double)last.Objects / first.Objects, MostGrowth, "times");
        using var process = Process.GetCurrentProcess();
        bench.Count("the process at its largest", process.PeakWorkingSet64 / Megabyte, MostProcessMegabytes, "MB");
        bench.Count("parts that have failed", Bench.PassesAlone("memory-crowd") ? 0 : 1, 0);
    }

    /// <summary>A crowd of 200 comes first, then one of 100 after every eight maps.</summary>
    [Benchmark("memory-crowd")]
    static void MeasureCrowd(Bench bench)
    {
        using var game = new Driver(Bench.PlayedWindow);
        Assets.ReadsAhead = true;
        Screen.Drawn = false;
        game.Enter();
        LocallySaveFile.instance.ScreenNumLevel = FirstCrowd;
        Gather(game, FirstCrowd);
        int[] maps = [.. MapDefManager.data.Keys.Order()];
        List<double> sizes = [];
        for (int round = 0; round < CrowdRounds; round++)
        {
            for (int i = 0; i < MapsInRound; i++)
            {
                game.Command($"map {maps[(round * MapsInRound + i) % maps.Length]}");
                DrawFrame(game);
            }
            // The town, so that all rounds are measured in the same place.
            game.Command($"map {maps[0]}");
            game.Enter();
            Gather(game, Crowd);
            double played = Environment.WorkingSet / Megabyte;
            // How much garbage waits for the next map change differs from round to round.
            Collect(game);
            Assets.ReturnMemory().Wait();
            sizes.Add(Environment.WorkingSet / Megabyte);
            Bench.Tell($"round {round + 1}: {Texture.Count} textures, {GC.GetTotalMemory(false) / Megabyte:0} MB of managed objects, "
                + $"process {played:0} MB, without garbage", sizes[^1], "MB");
        }
        bench.Count($"the largest process after it without garbage, against round {BaseRound}",
            sizes.Skip(BaseRound).Max() / sizes[BaseRound - 1], MostProcessGrowth, "times");
    }

    static void Gather(Driver game, int crowd)
    {
        game.Command($"crowd {crowd}");
        game.Wait(2);
        Screen.Drawn = true;
        game.Wait(0.5);
        Screen.Drawn = false;
    }

    /// <summary>Ends as the warrior in the town, so that all rounds are measured in the same place.</summary>
    static void PlayRound(Driver game, SampleRole otherRole)
    {
        WindowTour.LogIn(game, () => DrawFrame(game));
        WindowTour.OpenAll(game, () => DrawFrame(game));
        foreach (int map in MapDefManager.data.Keys.OrderDescending())
        {
            game.Command($"map {map}");
            DrawFrame(game);
        }
        foreach (var role in (SampleRole[])[otherRole, SampleRole.Warrior])
        {
            game.Enter(role);
            DrawFrame(game);
        }
    }

    /// <summary>Textures and meshes reach the graphics driver only when they are drawn.</summary>
    static void DrawFrame(Driver game)
    {
        Screen.Drawn = true;
        game.Step();
        Screen.Drawn = false;
    }

    static Usage Collect(Driver game)
    {
        // Lets delayed clean-ups run.
        game.Wait(3);
        game.ForgetHistory();
        // What a finalizer releases is collected in the next pass.
        for (int pass = 0; pass < 3; pass++)
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: true, compacting: true);
            GC.WaitForPendingFinalizers();
            DrawFrame(game);
        }
        // What survives a full collection; the heap's size would count its gaps too.
        GC.Collect();
        return new(GC.GetGCMemoryInfo(GCKind.FullBlocking).PromotedBytes / Megabyte, Texture.Count, Bench.CountSceneObjects());
    }
}
