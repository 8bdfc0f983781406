using System.Diagnostics;
using System.Runtime;

namespace Willowgate.Gallery;

/// <summary>Two hundred units around the hero, driven by a practice server in its own process.</summary>
static class CrowdBenchmark
{
    const int Crowd = 200, Quarter = 50, Rate = 60;

    /// <summary>Seconds. The full crowd is measured longest; the other runs only give the cost per unit.</summary>
    const double Warm = 2, Measured = 8, Short = 3;

    [Benchmark("crowd")]
    static void Walk(Bench bench)
    {
        using var server = new OtherProcess();
        Configure.LoadConfigure();
        // The visibility cap must hide nobody.
        LocallySaveFile.instance.GetAcc("bench");
        LocallySaveFile.instance.ScreenNumLevel = Crowd;
        Connect(server.Lookup);

        // As for a player: workers read, and no debug notes are kept.
        Assets.ReadsAhead = true;
        DebugHelper.m_debug = false;
        // The map is loaded before the crowd arrives; in the game that happens behind the loading screen.
        server.Tell("crowd 0");
        Frames(Warm, null);
        // The first crowd includes JIT compilation. That counts for the arrival, but must not inflate the measured runs.
        var first = Run(server, Crowd, Short);
        var empty = Run(server, 0, Short);
        var quarter = Run(server, Quarter, Short);
        var full = Run(server, Crowd, Measured);
        bench.Limit($"a frame with {Crowd} units that walk, all threads", full.Processor, 4);
        bench.Count($"what {Crowd} units add to the empty map, against {Quarter}",
            (full.Processor - empty.Processor) / (quarter.Processor - empty.Processor), 4.5, "times");
        bench.Count("allocated for a message, in the median second", full.Bytes, 100, "bytes");
        bench.Limit("the slowest frame while the crowd arrives", Math.Max(first.Slowest, full.Slowest), 33);

        server.Tell("crowd stand");
        Frames(Warm, null);
        var still = new List<long>((int)(Short * Rate));
        Frames(Short, (_, bytes) => still.Add(bytes));
        still.Sort();
        bench.Count("allocated in the median frame while it stands", still[still.Count / 2], 0, "bytes");
        WinMain.CloseHeartBest(true);
        GatewayClient.Inst.Disconnect();
    }

    static void Connect(string lookup)
    {
        Game.mServer = 1;
        var reached = Reach(lookup);
        App.RunUntil(() => reached.IsCompleted, 30);
        if (!reached.IsCompleted || !reached.Result)
            throw new DriverException("The practice server does not answer.");
    }

    static async Task<bool> Reach(string lookup) =>
        await LoginFlow.LookUp(lookup, GatewayNodeInfo.GetGameNodeParam(1, ""), tries: 1) is { IsFound: true } node
        && await GatewayClient.Inst.ConnectAsync(node.gateCenterResult.Address, node.Port)
        && await GatewayClient.Inst.IdentifyAsync(new WhoAmIMessage(Game.version, 1, 1, 1));

    readonly record struct Result(double Processor, double Bytes, double Slowest);

    /// <summary>Milliseconds of all threads per frame, bytes per message, and the slowest frame of the arrival.</summary>
    static Result Run(OtherProcess server, int count, double seconds)
    {
        server.Tell($"crowd {count}");
        var slowest = default(FirstOpenings.FrameTime);
        var (compiled, collected) = (JitInfo.GetCompilationTime(currentThread: true), GC.GetTotalPauseDuration());
        Frames(Warm, (milliseconds, _) =>
        {
            var (compiledNow, collectedNow) = (JitInfo.GetCompilationTime(currentThread: true), GC.GetTotalPauseDuration());
            if (milliseconds > slowest.Whole)
                slowest = new(milliseconds, (compiledNow - compiled).TotalMilliseconds, (collectedNow - collected).TotalMilliseconds);
            (compiled, collected) = (compiledNow, collectedNow);
        });
        Bench.Tell($"the slowest frame while they arrive (compiling {slowest.Compiling:0}, collecting {slowest.Collecting:0})", slowest.Whole, "ms");

        int messages = 0;
        void Count(HandledMessage message) => messages++;
        UIEventManager.instance.AddEvent<HandledMessage>(UIEventEnum.MessageHandled, Count);
        using var process = Process.GetCurrentProcess();
        var before = process.TotalProcessorTime;
        long[] bytes = new long[(int)seconds];
        int frames = 0;
        for (int second = 0; second < bytes.Length; second++)
        {
            long allocated = GC.GetTotalAllocatedBytes(precise: true);
            frames += Frames(1, null);
            bytes[second] = GC.GetTotalAllocatedBytes(precise: true) - allocated;
        }
        process.Refresh();
        double spent = (process.TotalProcessorTime - before).TotalMilliseconds / frames;
        UIEventManager.instance.RemoveEvent<HandledMessage>(UIEventEnum.MessageHandled, Count);
        Bench.Tell($"{CharacterManager.instance.GetMonstaerAll().Count} units, {messages / seconds:0} messages a second", spent, "ms a frame, all threads");
        // In so short a run a single large allocation would outweigh all messages: it is reported, and the median is judged.
        Array.Sort(bytes);
        Bench.Tell("allocated in the worst second", bytes[^1] / 1024.0, "KB");
        return new(spent, bytes[bytes.Length / 2] / Math.Max(messages / seconds, 1), slowest.Whole);
    }

    /// <summary>Runs at 60 frames a second, reporting each frame's milliseconds and allocated bytes.</summary>
    static int Frames(double seconds, Action<double, long>? note)
    {
        int frames = (int)(seconds * Rate);
        long begun = Stopwatch.GetTimestamp();
        for (int i = 1; i <= frames; i++)
        {
            long start = Stopwatch.GetTimestamp(), bytes = GC.GetAllocatedBytesForCurrentThread();
            App.Step(1.0 / Rate);
            note?.Invoke(Stopwatch.GetElapsedTime(start).TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread() - bytes);
            double left = (double)i / Rate - Stopwatch.GetElapsedTime(begun).TotalSeconds;
            if (left > 0)
                Thread.Sleep(TimeSpan.FromSeconds(left));
        }
        return frames;
    }

    /// <summary>The practice server's own program. The first line that it prints ends with the address of its configuration.</summary>
    sealed class OtherProcess : IDisposable
    {
        readonly Process _process = Process.Start(new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "PracticeServer.dll")])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        })!;

        public OtherProcess()
        {
            string line = _process.StandardOutput.ReadLine() ?? "";
            if (!Uri.TryCreate(line.Split(' ')[^1], UriKind.Absolute, out var configuration))
            {
                Dispose();
                throw new DriverException($"The practice server does not start: {line}");
            }
            Lookup = $"{new Uri(configuration, "/get_gw_node/")}";
            new Thread(Print) { IsBackground = true }.Start();
        }

        /// <summary>Where it tells its gateway.</summary>
        public string Lookup { get; }

        void Print()
        {
            while (_process.StandardOutput.ReadLine() is { } line)
                Console.WriteLine($"server: {line}");
        }

        public void Tell(string line)
        {
            if (_process.HasExited)
                throw new DriverException("The practice server has ended.");
            _process.StandardInput.WriteLine(line);
        }

        public void Dispose()
        {
            _process.Kill();
            _process.Dispose();
        }
    }
}
