using System.Collections.Concurrent;
using System.Diagnostics;
using System.Reflection;
using System.Text;

namespace TestRunning;

/// <summary>Runs the tests of the assembly that it is compiled into. The game keeps its state in statics, so tests cannot share a process at the same time:
/// each worker process takes one test class after another from a shuffled queue.</summary>
sealed class TestRunner
{
    /// <summary>TIMES lengthens the random tests.</summary>
    static readonly TimeSpan s_testTimeout = TimeSpan.FromMinutes(4 * int.Parse(Environment.GetEnvironmentVariable("TIMES") ?? "1"));

    readonly List<string> _names = [];
    readonly List<(string Class, double Seconds)> _times = [];
    readonly Lock _lock = new();
    ConcurrentQueue<string> _queue = [];
    int _seed = Random.Shared.Next(100_000), _jobs, _passed, _failed;
    bool _showsTimes, _showsOutput;

    /// <summary>[--seed N] [--jobs N] [--times] [--output] [NAME ...]. Named tests run in one process, in the order of the names.</summary>
    public static int Run(string[] args)
    {
        // On Windows the console's own code page may lack Chinese characters.
        Console.OutputEncoding = Encoding.UTF8;
        return args is [TestWorker.Switch, .. var names] ? TestWorker.Run(names) : new TestRunner(args).RunAll();
    }

    TestRunner(string[] args)
    {
        for (int i = 0; i < args.Length; i++)
            if (args[i] == "--seed")
                _seed = int.Parse(args[++i]);
            else if (args[i] == "--jobs")
                _jobs = int.Parse(args[++i]);
            else if (args[i] == "--times")
                _showsTimes = true;
            else if (args[i] == "--output")
                _showsOutput = true;
            else
                _names.Add(args[i]);
        if (_jobs == 0)
            _jobs = _names.Count > 0 ? 1 : Math.Clamp(Environment.ProcessorCount / 2, 1, 8);
    }

    int RunAll()
    {
        var assembly = typeof(TestRunner).Assembly;
        Type[] classes = [.. assembly.GetTypes().Where(type => !type.IsAbstract && FirstMatch(type) >= 0)
            .OrderBy(type => type.FullName, StringComparer.Ordinal)];
        new Random(_seed).Shuffle(classes);
        _queue = new(classes.OrderBy(FirstMatch).Select(type => type.FullName!));
        int jobs = Math.Min(_jobs, classes.Length);
        if (_names.Count == 0)
            Console.WriteLine($"{assembly.GetName().Name}: {classes.Length} classes in {jobs} processes, seed {_seed}");

        Thread[] threads = [.. Enumerable.Range(0, jobs).Select(_ => new Thread(EmptyQueue))];
        Array.ForEach(threads, thread => thread.Start());
        Array.ForEach(threads, thread => thread.Join());

        if (_showsTimes)
            foreach (var (name, seconds) in _times.OrderByDescending(time => time.Seconds))
                Console.WriteLine($"{seconds,6:F1} s {name}");
        Console.WriteLine($"{_passed} passed, {_failed} failed");
        return _failed == 0 ? 0 : 1;
    }

    /// <summary>The index of the first name that a test of this class contains; -1 when none of its tests is to run.</summary>
    int FirstMatch(Type type)
    {
        string[] tests = [.. type.GetMethods().Where(method => method.IsDefined(typeof(FactAttribute))).Select(method => $"{type.FullName}.{method.Name}")];
        if (_names.Count == 0)
            return tests.Length > 0 ? 0 : -1;
        return _names.FindIndex(name => tests.Any(test => TestWorker.Matches(test, name)));
    }

    /// <summary>A worker that crashes or hangs fails its class; a new one takes over.</summary>
    void EmptyQueue()
    {
        while (!_queue.IsEmpty)
        {
            string[] arguments = [typeof(TestRunner).Assembly.Location, TestWorker.Switch, .. _names];
            using var worker = Process.Start(new ProcessStartInfo("dotnet", arguments)
            {
                RedirectStandardInput = true, RedirectStandardOutput = true, StandardOutputEncoding = Encoding.UTF8
            })!;
            List<string> earlier = [];
            while (_queue.TryDequeue(out string? name) && RunClass(worker, name, earlier))
                earlier.Add(name[(name.LastIndexOf('.') + 1)..]);
            worker.Kill();
        }
    }

    /// <summary>False when the worker has ended.</summary>
    bool RunClass(Process worker, string name, List<string> earlier)
    {
        var watch = Stopwatch.StartNew();
        using var timeout = new Timer(_ => worker.Kill(entireProcessTree: true), null, s_testTimeout, Timeout.InfiniteTimeSpan);
        worker.StandardInput.WriteLine(name);
        List<string> output = [];
        string test = name;
        var begun = TimeSpan.Zero;
        int failed = 0, passed = 0;
        string? line;
        while ((line = worker.StandardOutput.ReadLine()) is not (null or TestWorker.ClassEnded))
        {
            if (line.StartsWith(TestWorker.Started, StringComparison.Ordinal))
            {
                test = line[TestWorker.Started.Length..];
                begun = watch.Elapsed;
                timeout.Change(s_testTimeout, Timeout.InfiniteTimeSpan);
            }
            else if (line is TestWorker.Passed or TestWorker.Failed)
                Finish(line == TestWorker.Passed);
            else
                output.Add(line);
        }
        if (line is null)
        {
            output.Add(watch.Elapsed - begun >= s_testTimeout ? $"It did not end within {s_testTimeout.TotalMinutes} minutes." : "The process ended.");
            Finish(hasPassed: false);
        }
        lock (_lock)
        {
            if (failed > 0 && earlier.Count > 0)
                Console.WriteLine($"  Before it in the same process: {string.Join(' ', earlier)}");
            _passed += passed;
            _failed += failed;
            _times.Add((name, watch.Elapsed.TotalSeconds));
        }
        return line is not null;

        void Finish(bool hasPassed)
        {
            _ = hasPassed ? passed++ : failed++;
            if (!hasPassed || _showsOutput && output.Count > 0)
                Console.WriteLine(string.Join("\n    ", [$"{(hasPassed ? "ok    " : "FAILED")} {test}", .. output]));
            output.Clear();
        }
    }
}
