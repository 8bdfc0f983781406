namespace Willowgate;

/// <summary>The clock of a countdown: game time, real time, or real time with the server's difference added to the length.</summary>
public enum TimeEventType { Time, IngoreTimeScale, RealServerTime }

/// <summary>A countdown of `SmartTimer`: calls back each interval and once at its end.</summary>
public sealed class TimeEvent
{
    readonly TimeEventType _clock;
    double _start, _end, _next, _interval;
    double? _pausedAt;
    Action<TimeEvent>? _onUpdate, _onComplete;
    Action? _onPlainUpdate, _onPlainComplete;

    /// <summary>Seconds until the end, at the last call.</summary>
    public float surplusTime { get; private set; }
    public int surplusTimeRound => (int)MathF.Round(surplusTime);

    /// <summary>Seconds since the start, at the last call.</summary>
    public float elapsedTime { get; private set; }

    internal bool IsOver { get; private set; }
    bool HasCallback => _onUpdate is not null || _onComplete is not null || _onPlainUpdate is not null || _onPlainComplete is not null;
    double Now => _clock == TimeEventType.Time ? Clock.Time : Clock.Real;

    internal TimeEvent(double seconds, TimeEventType clock)
    {
        _clock = clock;
        _start = Now;
        _next = _end = _start + seconds;
    }

    /// <summary>0: each frame.</summary>
    public TimeEvent SetIntervalTime(float seconds, Action<TimeEvent>? onUpdate = null)
    {
        (_interval, _onUpdate) = (seconds, onUpdate);
        _next = Math.Min(_start + seconds, _end);
        return this;
    }

    public TimeEvent OnUpdate(Action<TimeEvent> call) { _onUpdate = call; return this; }
    public TimeEvent OnUpdate(Action call) { _onPlainUpdate = call; return this; }
    public TimeEvent OnComplete(Action<TimeEvent> call) { _onComplete = call; return this; }
    public TimeEvent OnComplete(Action call) { _onPlainComplete = call; return this; }

    /// <summary>Pausing postpones the end.</summary>
    public TimeEvent SetPause(bool pause)
    {
        if (pause)
            _pausedAt ??= Now;
        else if (_pausedAt is { } since)
        {
            double away = Now - since;
            _start = _start + away;
            _end = _end + away;
            _next = _next + away;
            _pausedAt = null;
        }
        return this;
    }

    /// <summary>Fires the first callback immediately.</summary>
    public TimeEvent Start()
    {
        _next = Math.Min(_start, _end);
        Execute();
        return this;
    }

    /// <summary>Ends the other countdowns that call the same method.</summary>
    public TimeEvent Single()
    {
        SmartTimer.instance.SingleSet(this);
        return this;
    }

    public void Stop() => IsOver = true;

    internal bool CallbackEqual(TimeEvent other) =>
        Same(_onUpdate, other._onUpdate) || Same(_onComplete, other._onComplete)
        || Same(_onPlainUpdate, other._onPlainUpdate) || Same(_onPlainComplete, other._onPlainComplete);

    internal void Execute()
    {
        double now = Now;
        if (IsOver || _pausedAt is not null || now < _next && HasCallback)
            return;
        (elapsedTime, surplusTime) = ((float)(now - _start), (float)(_end - now));
        IsOver = _next >= _end || !HasCallback;
        _next = Math.Min(now + _interval, _end);
        _onUpdate?.Invoke(this);
        _onPlainUpdate?.Invoke();
        if (!IsOver || now < _end)
            return;
        _onComplete?.Invoke(this);
        _onPlainComplete?.Invoke();
    }

    static bool Same(Delegate? one, Delegate? other) => one is not null && one.Equals(other);
}
