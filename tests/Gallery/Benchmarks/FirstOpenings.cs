using System.Runtime;

namespace Willowgate.Gallery;

/// <summary>Watches a game's frames, and keeps for each window the slowest of those that follow its first appearance.</summary>
sealed class FirstOpenings
{
    /// <summary>Milliseconds: the whole frame, and what the runtime took of it to compile code and to collect garbage.</summary>
    public readonly record struct FrameTime(double Whole, double Compiling, double Collecting);

    readonly Driver _game;
    readonly Dictionary<string, long> _firstFrames = [];
    TimeSpan _compiled, _collected;

    public FirstOpenings(Driver game)
    {
        _game = game;
        game.Stepping += () => (_compiled, _collected) = (JitInfo.GetCompilationTime(currentThread: true), GC.GetTotalPauseDuration());
        game.Stepped += Record;
    }

    public Dictionary<string, FrameTime> Slowest { get; } = [];

    /// <summary>A window that has nothing to show closes within its first frame, in which it is built all the same.</summary>
    public void Opened(string name) => _firstFrames.TryAdd(name, Clock.Frame);

    void Record()
    {
        var frame = new FrameTime(_game.LastFrame.Milliseconds, (JitInfo.GetCompilationTime(currentThread: true) - _compiled).TotalMilliseconds,
            (GC.GetTotalPauseDuration() - _collected).TotalMilliseconds);
        foreach (string name in Driver.OpenWindows)
            Opened(name);
        foreach (var (name, first) in _firstFrames)
            if (Clock.Frame - first < WindowTour.ShownFrames && frame.Whole > Slowest.GetValueOrDefault(name).Whole)
                Slowest[name] = frame;
    }
}
