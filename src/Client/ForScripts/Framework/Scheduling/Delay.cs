namespace Willowgate;

/// <summary>Keeps its object hidden for some game seconds each time that it is shown.</summary>
[Scripted]
public sealed class Delay : Component
{
    public float DelayTime, RunningTime;

    /// <summary>Has no effect.</summary>
    public float RePlayTime;

    bool _isPending;

    public void RunFunc() => HideFor(RunningTime);

    protected override void OnEnabled() => HideFor(DelayTime);

    void HideFor(float seconds)
    {
        if (_isPending)
            return;
        _isPending = true;
        Owner.Active = false;
        MutiTask.Execute(DelayFunc, seconds);
    }

    void DelayFunc()
    {
        if (IsAlive)
            Owner.Active = true;
        _isPending = false;
    }
}

/// <summary>The adding operations of `TimeTaskManager` as single calls after real milliseconds, which cannot be cancelled.</summary>
public sealed class TimeTaskManager2 : SingletonSceneBehaviour<TimeTaskManager2>
{
    public TimeTask? AddTask(Action<object?> fun, float time, object? o)
    {
        DelayHelper.DelayMsDo(Owner, time, () => fun(o));
        return null;
    }

    public TimeTask? AddTask(Action<object?> fun, float time, float updateTime, object? o) => AddTask(fun, time, o);
    public TimeTask? AddTask(Action<object?> fun, float time, float updateTime, Action? over, object? o) => AddTask(fun, time, o);
}
