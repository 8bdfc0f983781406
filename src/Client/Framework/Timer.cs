namespace Willowgate;

/// <summary>A timed task with an end action, or one that repeats.</summary>
public sealed class Timer
{
    readonly TimeTask? _task;

    /// <summary>Once, after `maxTime` seconds.</summary>
    public Timer(float maxTime, Action? endAction)
    {
        if (maxTime > 0)
            _task = TimeTaskManager.instance.AddTask(null, maxTime, maxTime, () => End(endAction), null);
        m_enbled = _task is not null;
    }

    /// <summary>Each `updateTime` seconds, for `maxTime` seconds.</summary>
    public Timer(float updateTime, float maxTime, Action? updateAction, Action? endAction)
    {
        if (updateTime > 0 && maxTime > 0)
            _task = TimeTaskManager.instance.AddTask(_ => { if (m_enbled) updateAction?.Invoke(); }, maxTime, updateTime,
                () => End(endAction), null);
        m_enbled = _task is not null;
    }

    public bool m_enbled { get; private set; }

    /// <summary>No action runs any more.</summary>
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

/// <summary>Game seconds since it was made.</summary>
public sealed class TimeCounter(float endtime = 0)
{
    double _start = Clock.Time;

    public float GetPassTime() => (float)(Clock.Time - _start);
    public float GetEndTime() => (float)(endtime - (Clock.Time - _start));

    /// <summary>Subtracts a span from the elapsed time.</summary>
    public void AddStartTime(float time) => _start += time;
    public void ResetCounter() => _start = Clock.Time;
}
