using System.Diagnostics;

namespace Willowgate.Gallery;

/// <summary>Marks a method that measures something; it gets a `Bench`.</summary>
[AttributeUsage(AttributeTargets.Method)]
sealed class BenchmarkAttribute(string name) : Attribute
{
    public string Name => name;

    /// <summary>Needs a window that draws.</summary>
    public bool Window { get; set; }
}

/// <summary>Measures, prints, and remembers whether a limit was exceeded.</summary>
sealed class Bench
{
    /// <summary>The time in which the reference machine sorts a million numbers.</summary>
    const double Reference = 90;

    readonly double _slowness;

    public Bench()
    {
        double sort = Enumerable.Range(0, 5).Min(_ => Sort());
        _slowness = sort / Reference;
        Console.WriteLine($"This machine sorts a million numbers in {sort:0} ms; limits are those for {Reference:0} ms, times {_slowness:0.00}.");
    }

    public bool Failed { get; private set; }

    /// <summary>For a `Driver` that plays in a window of the usual size.</summary>
    public static AppOptions PlayedWindow => ClientHost.Headless with { Headless = false, ClockByHand = true };

    /// <summary>Shown and hidden ones.</summary>
    public static int CountSceneObjects() => SceneObject.Roots.Sum(CountWithChildren);

    public static int CountWithChildren(SceneObject o) => 1 + Enumerable.Range(0, o.ChildCount).Sum(i => CountWithChildren(o.Child(i)));

    /// <summary>Runs another benchmark in a process of its own.</summary>
    public static bool PassesAlone(string benchmark)
    {
        using var process = Process.Start("dotnet", [typeof(Bench).Assembly.Location, "bench", benchmark]);
        process.WaitForExit();
        return process.ExitCode == 0;
    }

    /// <summary>Milliseconds that the work takes: the median of so many runs, after one warm-up run.</summary>
    public static double Time(int runs, Action work)
    {
        work();
        double[] times = new double[runs];
        for (int i = 0; i < runs; i++)
        {
            long begun = Stopwatch.GetTimestamp();
            work();
            times[i] = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
        }
        Array.Sort(times);
        return times[runs / 2];
    }

    /// <summary>Milliseconds that the work takes the first time.</summary>
    public static double Once(Action work)
    {
        long begun = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
    }

    /// <summary>The milliseconds of each of so many frames, a sixtieth of a second each.</summary>
    public static List<double> Frames(Driver game, int count, Action<int>? before = null)
    {
        List<double> times = [];
        for (int frame = 0; frame < count; frame++)
        {
            before?.Invoke(frame);
            game.Step(1 / 60.0);
            times.Add(game.LastFrame.Milliseconds);
        }
        return times;
    }

    /// <summary>Bytes that the work allocates on this thread.</summary>
    public static long Allocated(Action work)
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        work();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    /// <summary>Fails above a time limit that is scaled by the machine's speed.</summary>
    public void Limit(string what, double milliseconds, double most) => Judge(what, milliseconds, most * _slowness, "ms");

    /// <summary>Fails above a fixed limit.</summary>
    public void Count(string what, double number, double most, string unit = "") => Judge(what, number, most, unit);

    /// <summary>Where nothing can be measured.</summary>
    public void Fail(string why)
    {
        Failed = true;
        Console.WriteLine($"FAILED {why}");
    }

    /// <summary>Only reports the value.</summary>
    public static void Tell(string what, double number, string unit) => Console.WriteLine($"       {what}: {number:0.###} {unit}");

    void Judge(string what, double number, double most, string unit)
    {
        bool good = number <= most;
        Failed |= !good;
        Console.WriteLine($"{(good ? "ok    " : "FAILED")} {what}: {number:0.###} {unit} of {most:0.###}");
    }

    static double Sort()
    {
        var random = new Random(1);
        int[] numbers = new int[1_000_000];
        for (int i = 0; i < numbers.Length; i++)
            numbers[i] = random.Next();
        long begun = Stopwatch.GetTimestamp();
        Array.Sort(numbers);
        return Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
    }
}
