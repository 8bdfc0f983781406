using System.Runtime;

namespace Willowgate.Gallery;

/// <summary>The whole game: first openings of windows, a quiet town, and a fighting crowd under the main screen.</summary>
static class GameBenchmark
{
    const int Rate = 60, SlowestShown = 5, MostMilliseconds = 50;

    /// <summary>The main screen opens behind the loading page, where no play is interrupted.</summary>
    const int MostBehindLoading = 75;

    /// <summary>Plain and busy frames alternate so many times, so that a change in the machine's load hits both alike.</summary>
    const int Turns = 21, FramesInTurn = 9;

    /// <summary>The runtime optimizes the code before the frames are counted.</summary>
    const double WarmSeconds = 10, RateSeconds = 20;

    static readonly string[] s_parts = ["game-openings", "game-frames", "game-rate", "game-work"];

    /// <summary>Each part has a process of its own: a window opens once in a process, and first openings need code that has not run.</summary>
    [Benchmark("game")]
    static void Measure(Bench bench) =>
        bench.Count("parts that have failed", s_parts.Count(part => !Bench.PassesAlone(part)), 0);

    /// <summary>On the real clock, where workers read and decode while frames go on.</summary>
    [Benchmark("game-openings")]
    static void MeasureOpenings(Bench bench)
    {
        using var game = new Driver(Bench.PlayedWindow with { ClockByHand = false });
        var openings = new FirstOpenings(game);
        WindowTour.LogIn(game);
        game.Wait(2);
        Bench.Tell("a frame in the town", Median(Bench.Frames(game, FramesInTurn)), "ms");
        WindowTour.OpenAll(game, opened: openings.Opened);
        string[] missed = [.. WindowTour.Names.Except(openings.Slowest.Keys)];
        bench.Count($"windows that did not open ({string.Join(", ", missed)})", missed.Length, 0);
        // Windows that open together share their slowest frame.
        var frames = openings.Slowest.GroupBy(opening => opening.Value, opening => opening.Key).OrderByDescending(windows => windows.Key.Whole).ToList();
        foreach (var windows in frames.Take(SlowestShown))
            bench.Count($"the slowest frame of the first opening of {string.Join(" and ", windows)} "
                + $"(compiling {windows.Key.Compiling:0}, collecting {windows.Key.Collecting:0})", windows.Key.Whole,
                windows.Contains(nameof(UIMain)) ? MostBehindLoading : MostMilliseconds, "ms");
        Bench.Tell("windows beyond the limit", openings.Slowest.Values.Count(frame => frame.Whole > MostMilliseconds), "");
        Bench.Tell($"the same for the median of {openings.Slowest.Count} windows", Median(openings.Slowest.Values.Select(frame => frame.Whole)), "ms");
    }

    [Benchmark("game-work")]
    static void MeasureOwnWork(Bench bench)
    {
        using var game = new Driver(ClientHost.Headless);
        Enter(game);
        Stand(bench, game);
        var fight = new CrowdFight(game);
        Bench.Tell("a frame of the fight while the runtime still optimizes the code", fight.Play(20 * Rate).Average(), "ms");
        bench.Limit("the client's own work in a frame of the fight, without a window", fight.Play(5 * Rate).Average(), 4);
    }

    static void Enter(Driver game)
    {
        Screen.Drawn = false;
        game.Enter();
        game.Wait(5);
        Screen.Drawn = true;
        game.Wait(0.2);
    }

    [Benchmark("game-frames")]
    static void CompareFrames(Bench bench)
    {
        using var game = new Driver(Bench.PlayedWindow);
        Enter(game);
        var fight = new CrowdFight(game);
        List<(double Plain, double Busy)> turns = [];
        for (int turn = 0; turn < Turns; turn++)
        {
            UIManager.instance.CloseUI<UIMain>();
            // The effects of the fight end.
            Screen.Drawn = false;
            game.Wait(3);
            Screen.Drawn = true;
            double plain = Median(Bench.Frames(game, FramesInTurn));
            UIManager.instance.OpenUI<UIMain>();
            Screen.Drawn = false;
            fight.Play(Rate);
            Screen.Drawn = true;
            turns.Add((plain, Median(fight.Play(FramesInTurn))));
        }
        Bench.Tell("a frame with the crowd alone", Median(turns.Select(turn => turn.Plain)), "ms");
        Bench.Tell("a frame with main screen, fight and chat", Median(turns.Select(turn => turn.Busy)), "ms");
        bench.Count("the second against the first, in the median turn", Median(turns.Select(turn => turn.Busy / turn.Plain)), 1.15, "times");
    }

    [Benchmark("game-rate")]
    static void MeasureRate(Bench bench)
    {
        using var game = new Driver(Bench.PlayedWindow with { ClockByHand = false });
        Enter(game);
        var fight = new CrowdFight(game);
        game.Wait(WarmSeconds);
        var times = fight.PlayToTheEnd(RateSeconds);
        times.Sort();
        Bench.Tell("frames a second in the fight", 1000 / times.Average(), "");
        Bench.Tell("its median frame", times[times.Count / 2], "ms");
        Bench.Tell("its slowest hundredth", times[times.Count * 99 / 100], "ms");
    }

    /// <summary>The server stands still, so no message comes.</summary>
    static void Stand(Bench bench, Driver game)
    {
        const int Seconds = 10;
        game.Wait(Seconds);
        for (int frame = 0; frame < Seconds * Rate; frame++)
            App.Step();
        // The end of a background collection would count the rest of the thread's block of memory as allocated.
        var usual = GCSettings.LatencyMode;
        GCSettings.LatencyMode = GCLatencyMode.Batch;
        GC.Collect();
        var (quiet, changed) = (0L, 0L);
        for (int frame = 0; frame < Seconds * Rate; frame++)
        {
            string shown = Driver.Read(Ui.Root!.Owner);
            long bytes = Bench.Allocated(static () => App.Step());
            (Driver.Read(Ui.Root.Owner) == shown ? ref quiet : ref changed) += bytes;
        }
        GCSettings.LatencyMode = usual;
        bench.Count($"allocated in {Seconds} s of standing in the town, by frames that change no text", quiet, 0, "bytes");
        Bench.Tell("by the others", changed, "bytes");
    }

    static double Median(IEnumerable<double> values) => values.Order().ElementAt(values.Count() / 2);
}
