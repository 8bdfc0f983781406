namespace Willowgate;

/// <summary>A callback that fires once after a delay in game seconds, or repeatedly until its duration is over.</summary>
[Scripted]
public sealed class TimeTask
{
    Action<object?>? _fun;
    readonly object? _o;
    readonly Action? _over;
    readonly double _duration, _interval;
    double _passed, _sinceRun;
    bool _stopped;

    internal TimeTask(Action<object?>? fun, float time, float updateTime, Action? over, object? o)
    {
        _fun = fun;
        _duration = time;
        _interval = updateTime;
        _over = over;
        _o = o;
    }

    /// <summary>It has ended or was cancelled and leaves the list with the next step.</summary>
    internal bool Over { get; set; }

    public float m_time => (float)_passed;
    public float m_tagTime => (float)_duration;

    public float GetPassTime() => (float)_passed;
    public float GetRemainingTime() => (float)(_duration - _passed);

    /// <summary>Elapsed fraction of the duration; it may exceed 1.</summary>
    public float GetToGetherPer() => (float)(_passed / _duration);

    /// <summary>Pauses it until `Work`.</summary>
    public void Stop() => _stopped = true;
    public void Work() => _stopped = false;

    /// <summary>Clears the callback; the end action still runs.</summary>
    public void NoUse() => _fun = null;

    /// <summary>True when it has ended. A duration of 0 or less never ends.</summary>
    internal bool Update(double seconds)
    {
        if (_stopped)
            return false;
        _passed += seconds;
        _sinceRun += seconds;
        // The tolerance lets 0.02-second steps add up to whole seconds.
        while (_sinceRun >= _interval - 1e-6)
        {
            Run();
            _sinceRun -= _interval;
            // A one-shot task fires once however long the step; a task without interval fires once per step.
            if (_interval == _duration || _interval <= 0)
            {
                _sinceRun = Math.Min(_sinceRun, 0);
                break;
            }
        }
        if (_duration <= 0 || _passed < _duration - 1e-6)
            return false;
        End();
        return true;
    }

    void Run()
    {
        try
        {
            _fun?.Invoke(_o);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    void End()
    {
        try
        {
            _over?.Invoke();
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
