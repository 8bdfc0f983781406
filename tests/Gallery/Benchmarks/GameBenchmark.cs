namespace Willowgate.Gallery;

/// The whole game: first openings of windows, a quiet town, and a fighting crowd under the main screen.
static class GameBenchmark
{
    const int Rate = 60, Crowd = 200, Fighters = 30, ChatLinesASecond = 5, SlowestShown = 5;

    /// Plain and busy frames alternate so many times, so that a change in the machine's load hits both alike.
    const int Turns = 5, FramesInTurn = 24;

    [Benchmark("game")]
    static void Measure(Bench bench)
    {
        using (var game = new Driver(Bench.PlayedWindow))
        {
            Enter(game);
            OpenWindows(bench, game);
            CompareFrames(bench, game);
        }
        using (var game = new Driver(ClientHost.Headless))
        {
            Enter(game);
            Stand(bench, game);
            var fight = new CrowdFight(game);
            bench.Limit("the client's own work in a frame of the fight, without a window", fight.Play(Turns * Rate).Average(), 4);
        }
    }

    static void Enter(Driver game)
    {
        Screen.Drawn = false;
        game.Enter();
        game.Wait(5);
        Screen.Drawn = true;
        game.Wait(0.2);
    }

    static void OpenWindows(Bench bench, Driver game)
    {
        Bench.Tell("a frame in the town", Median(Frames(game, FramesInTurn)), "ms");
        var openings = GameWindows.Names.Select(name => (Name: name, Slowest: GameWindows.Visit(game, name))).ToList();
        foreach (var (name, slowest) in openings.OrderByDescending(opening => opening.Slowest).Take(SlowestShown))
            bench.Limit($"the slowest frame of the first opening of {name}", slowest, 50);
        Bench.Tell($"the same for the median of {openings.Count} windows", Median(openings.ConvertAll(opening => opening.Slowest)), "ms");
    }

    static void CompareFrames(Bench bench, Driver game)
    {
        var fight = new CrowdFight(game);
        List<double> plain = [], busy = [];
        for (int turn = 0; turn < Turns; turn++)
        {
            UIManager.instance.CloseUI<UIMain>();
            // The effects of the fight end.
            Screen.Drawn = false;
            game.Wait(3);
            Screen.Drawn = true;
            plain.AddRange(Frames(game, FramesInTurn));
            UIManager.instance.OpenUI<UIMain>();
            Screen.Drawn = false;
            fight.Play(Rate);
            Screen.Drawn = true;
            busy.AddRange(fight.Play(FramesInTurn));
        }
        Bench.Tell("a frame with the crowd alone", Median(plain), "ms");
        Bench.Tell("a frame with main screen, fight and chat", Median(busy), "ms");
        bench.Count("the second against the first", Median(busy) / Median(plain), 1.15, "times");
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

    static List<double> Frames(Driver game, int count, Action<int>? before = null)
    {
        List<double> times = [];
        for (int frame = 0; frame < count; frame++)
        {
            before?.Invoke(frame);
            game.Step(1.0 / Rate);
            times.Add(game.LastFrame.Milliseconds);
        }
        return times;
    }

    static double Median(List<double> values) => values.Order().ElementAt(values.Count / 2);

    /// The server's crowd, of whom some cast once a second at its monsters, and talk in the world channel.
    sealed class CrowdFight
    {
        readonly Driver _game;
        readonly Casts _casts;
        int _lines;

        public CrowdFight(Driver game)
        {
            _game = game;
            Screen.Drawn = false;
            // Nobody is left out of the picture.
            LocallySaveFile.instance.ScreenNumLevel = Crowd;
            game.Command($"crowd {Crowd}");
            game.Wait(3);
            long[] monsters = [.. MonsterManager.instance.All.Select(monster => monster.m_info.m_ID)];
            _casts = new([.. PlayerManager.instance.All.TakeLast(Fighters).Select((player, i) => (player.m_info.m_ID, i % 3 + 1, monsters[i]))]);
            // Effects are loaded and pools filled.
            Play(3 * Rate);
            Screen.Drawn = true;
        }

        /// The milliseconds of each frame.
        public List<double> Play(int frames) => Frames(_game, frames, frame =>
        {
            if (frame % (Rate / Fighters) == 0)
                Send(_casts.Next());
            if (frame % (Rate / ChatLinesASecond) == 0)
                Send(NextLine());
        });

        gs2c_chat NextLine() => new()
        {
            channel_id = (int)ChatChannel_Type.World, sender_id = 7000 + _lines % Fighters, sender_name = $"行者{_lines % Fighters}", level = 30, career = 1,
            msg = $"东门外有狼群，还差 {++_lines} 个人，一起去吗？",
        };

        /// They are handled in the next frame, which is measured.
        void Send(params IMessage[] messages)
        {
            var session = _game.Session;
            _game.Server.Invoke(() => Array.ForEach(messages, session.Send));
        }
    }
}
