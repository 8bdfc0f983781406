namespace Willowgate;

/// <summary>A task's destination: a map and a cell.</summary>
public sealed record TaskPath(int transferId, Cell position);

/// <summary>An automatic route for a task, with callbacks for arrival and interruption.</summary>
public sealed class TaskAutoRoute : SingleInstance<TaskAutoRoute>
{
    /// <summary>The route can still be replaced or interrupted during this delay.</summary>
    const float StartDelaySeconds = 0.1f;

    Action? _broken, _arrived;
    TimeTask? _start;

    /// <summary>A route has arrived, and its finish action has run.</summary>
    public event Action? Finished;

    public bool enabled { get; private set; }

    public void AutoRoute(TaskPath to, Action? broken, Action? arrived)
    {
        if (MainCharacter.instance?.controller is not { } hero)
            return;
        HeroOrder.RaiseGivenByPlayer();
        AutoRealize.instance.StopFindWay(false);
        AutoRealize.instance.CloseAutoFight();
        HeroOrder.Replace(by: OrderParts.Route);
        (enabled, _broken, _arrived) = (true, broken, arrived);
        TimeTaskManager.instance.RemoveTask(_start);
        if (to.position == hero.At && hero.Next is null && to.transferId == GameGlobalData.instance.mapData.m_mapID)
        {
            AutoRouteFinish();
            return;
        }
        _start = TimeTaskManager.instance.AddTask(_ => AutoRealize.instance.BeginFindWayAsync(new(to.transferId, to.position)),
            StartDelaySeconds, null);
    }

    public void AutoRouteBreak()
    {
        if (!enabled)
            return;
        enabled = false;
        TimeTaskManager.instance.RemoveTask(_start);
        _broken?.Invoke();
    }

    public void AutoRouteFinish()
    {
        if (!enabled)
            return;
        enabled = false;
        TimeTaskManager.instance.RemoveTask(_start);
        AutoRealize.instance.StopFindWay(false);
        AutoRealize.instance.CloseAutoFight();
        MainCharacter.instance?.controller.Stop(-1, -1);
        _arrived?.Invoke();
        Finished?.Invoke();
    }
}
