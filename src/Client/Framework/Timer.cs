namespace Willowgate;

/// A timed task with an end action, or one that repeats.
public sealed class Timer
{
    readonly TimeTask? _task;

    /// Once, after `maxTime` seconds.
    public Timer(float maxTime, Action? endAction)
    {
        if (maxTime > 0)
            _task = TimeTaskManager.instance.AddTask(null, maxTime, maxTime, () => End(endAction), null);
        m_enbled = _task is not null;
    }

    /// Each `updateTime` seconds, for `maxTime` seconds.
    public Timer(float updateTime, float maxTime, Action? updateAction, Action? endAction)
    {
        if (updateTime > 0 && maxTime > 0)
            _task = TimeTaskManager.instance.AddTask(_ => { if (m_enbled) updateAction?.Invoke(); }, maxTime, updateTime,
                () => End(endAction), null);
        m_enbled = _task is not null;
    }

    public bool m_enbled { get; private set; }

    /// No action runs any more.
    public void Destroy()
    {
        m_enbled = false;
        TimeTaskManager.instance.RemoveTask(_task);
    }

    void End(Action? action)
    {
        if (!m_enbled)
            return;
        m_enbled = false;
        action?.Invoke();
    }
}

/// Game seconds since it was made.
public sealed class TimeCounter(float endtime = 0)
{
    double _start = Clock.Time;

    public float GetPassTime() => (float)(Clock.Time - _start);
    public float GetEndTime() => (float)(endtime - (Clock.Time - _start));

    /// Subtracts a span from the elapsed time.
    public void AddStartTime(float time) => _start += time;
    public void ResetCounter() => _start = Clock.Time;
}
