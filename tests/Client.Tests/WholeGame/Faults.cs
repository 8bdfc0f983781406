using System.Diagnostics;
using System.Runtime.ExceptionServices;

namespace Willowgate.Tests.WholeGame;

/// <summary>The distinct faults of one random run, each with the steps before its first time. A long run prints each at once.</summary>
sealed class Faults : IDisposable
{
    const int ShownStackLines = 7;

    readonly Dictionary<string, string> _reports = [];

    /// <summary>Exceptions that are always a mistake in the code, also where a catch or a task that nobody awaits hides them.</summary>
    readonly List<string> _thrown = [];

    public Faults() => AppDomain.CurrentDomain.FirstChanceException += OnThrown;

    public void Dispose() => AppDomain.CurrentDomain.FirstChanceException -= OnThrown;

    public void Add(IEnumerable<string> errors, Func<string> steps)
    {
        errors = [.. _thrown, .. errors];
        _thrown.Clear();
        foreach (string error in errors)
        {
            string[] lines = error.Split('\n');
            string[] stack = [.. lines.Skip(1).Where(line => line.Contains(" at Willowgate") || line.Contains(" at Engine")).Take(ShownStackLines)];
            string key = string.Concat((stack.Length > 0 ? string.Concat(stack.Take(2)) : lines[0]).Where(c => !char.IsAsciiDigit(c)));
            if (_reports.ContainsKey(key))
                continue;
            _reports[key] = string.Join('\n', [$"Fault with SEED={LongRun.Seed}: {Shortened(lines[0])}", .. stack, steps()]);
            if (LongRun.Times > 1)
                Console.Error.WriteLine(_reports[key]);
        }
    }

    public static string Shortened(string text) => text[..Math.Min(text.Length, 1500)];

    public void AssertNone() => Assert.True(_reports.Count == 0, string.Join("\n\n", _reports.Values));

    static bool IsMistake(Exception exception) => exception is NullReferenceException or IndexOutOfRangeException or KeyNotFoundException
        or ArgumentException or InvalidCastException or DivideByZeroException or InvalidOperationException and not ObjectDisposedException;

    void OnThrown(object? sender, FirstChanceExceptionEventArgs thrown)
    {
        if (!MainThread.IsCurrent || !IsMistake(thrown.Exception))
            return;
        // The practice server runs on this thread too, and keeps its own record.
        if ($"{new StackTrace(1, fNeedFileInfo: true)}" is var stack && !stack.Contains(nameof(PracticeServer)))
            _thrown.Add($"{thrown.Exception.GetType().Name}: {thrown.Exception.Message}\n{stack}");
    }
}
