namespace Willowgate.Gallery;

/// The whole game: first openings of windows, a quiet town, and a fighting crowd under the main screen.
static class GameBenchmark
{
    const int Rate = 60, SlowestShown = 5;

    /// Plain and busy frames alternate so many times, so that a change in the machine's load hits both alike.
    const int Turns = 21, FramesInTurn = 9;

    [Benchmark("game")]
    static void Measure(Bench bench)
    {
        MeasureOpenings(bench);
        CompareFrames(bench);
        MeasureOwnWork(bench);
    }

    /// On the real clock, where workers read and decode while frames go on. It comes first in its process, so that no code is warm.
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
        foreach (var (name, frame) in openings.Slowest.OrderByDescending(opening => opening.Value.Whole).Take(SlowestShown))
            bench.Count($"the slowest frame of the first opening of {name} (compiling {frame.Compiling:0}, collecting {frame.Collecting:0})",
                frame.Whole, 50, "ms");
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

    /// The server stands still, so no message comes. A shown second may change once a second.
    static void Stand(Bench bench, Driver game)
    {
        const int Seconds = 10;
        game.Wait(Seconds);
        for (int frame = 0; frame < Seconds * Rate; frame++)
            App.Step();
        long[] bytes = [.. Enumerable.Range(0, Seconds * Rate).Select(_ => Bench.Allocated(static () => App.Step()))];
        bench.Count($"frames that allocate in {Seconds} s of standing in the town", bytes.Count(count => count > 0), Seconds);
        Bench.Tell("allocated in them", bytes.Sum(), "bytes");
    }

    static double Median(IEnumerable<double> values) => values.Order().ElementAt(values.Count() / 2);
}
