using System.Diagnostics;

namespace Willowgate;

/// <summary>One call of a script may use a second of CPU time, so that a busy machine does not end a sound script. A call that
/// mostly waits ends after a minute.</summary>
struct ScriptTimeLimit()
{
    static readonly TimeSpan s_cpuLimit = TimeSpan.FromSeconds(1), s_wallLimit = TimeSpan.FromMinutes(1);

    /// <summary>The CPU time is dear to read: it is sampled every 10 ms, so a short call never reads it.</summary>
    static readonly long s_sampleInterval = Stopwatch.Frequency / 100;

    readonly long _begunAt = Stopwatch.GetTimestamp();
    long _sampledAfter;
    TimeSpan? _firstSample;
    bool _isExceeded;

    /// <summary>Once true, it stays true.</summary>
    public bool IsExceeded()
    {
        long elapsed = Stopwatch.GetTimestamp() - _begunAt;
        if (_isExceeded || elapsed - _sampledAfter < s_sampleInterval)
            return _isExceeded;
        _sampledAfter = elapsed;
        var used = ThreadClock.Used;
        _firstSample ??= used;
        return _isExceeded = used - _firstSample > s_cpuLimit || Stopwatch.GetElapsedTime(_begunAt) > s_wallLimit;
    }
}
