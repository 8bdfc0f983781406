namespace Willowgate;

/// <summary>All timed tasks, advanced once a fixed step in the order in which they were added. What is added or removed during a
/// step counts from the next one on.</summary>
public sealed class TimeTaskManager : SingleInstance<TimeTaskManager>
{
    readonly List<TimeTask> _tasks = [];
    bool _someOver, _stopped;

    /// <summary>Without those that have ended in the last step.</summary>
    internal int Count => _tasks.Count(static task => !task.Over);

    /// <summary>Calls once after so many seconds, at the earliest in the next step.</summary>
    public TimeTask AddTask(Action<object?>? fun, float time, object? o)
    {
        time = Math.Max(time, Clock.Step);
        return AddTask(fun, time, time, null, o);
    }

    /// <summary>Calls each `updateTime` seconds for `time` seconds; 0 = until it is removed.</summary>
    public TimeTask AddTask(Action<object?>? fun, float time, float updateTime, object? o) => AddTask(fun, time, updateTime, null, o);

    public TimeTask AddTask(Action<object?>? fun, float time, float updateTime, Action? over, object? o)
    {
        var task = new TimeTask(fun, time, updateTime, over, o);
        _tasks.Add(task);
        return task;
    }

    public void RemoveTask(TimeTask? task)
    {
        if (task is not null)
            task.Over = _someOver = true;
    }

    /// <summary>One fixed step.</summary>
    public void Update() => Advance(Clock.Step);

    internal void Advance(double seconds)
    {
        if (_stopped)
            return;
        if (_someOver)
        {
            _someOver = false;
            _tasks.RemoveAll(static task => task.Over);
        }
        int count = _tasks.Count;
        // A callback may release all of them.
        for (int i = 0; i < count && i < _tasks.Count; i++)
        {
            var task = _tasks[i];
            if (task.Update(seconds))
                RemoveTask(task);
        }
    }

    public void Stop() => _stopped = true;
    public void Start() => _stopped = false;
    public void Release() => _tasks.Clear();
}
