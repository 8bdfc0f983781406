namespace Willowgate;

/// <summary>Sees whether anything comes of the main task: a report, a new state, a step nearer to its place, a blow at its monster. What
/// the hero is doing does not matter, for that may lead nowhere.</summary>
sealed class StoryWatch
{
    /// <summary>So long after the last result, and after the last press, the story stands.</summary>
    const double PatienceSeconds = 20;

    /// <summary>Whoever hunts for himself is reminded, and then left alone for a few minutes.</summary>
    const double ReminderSeconds = 10, SecondsBetweenReminders = 180;

    /// <summary>More than any way on a map.</summary>
    const int OtherMap = 1_000_000;

    GameTask? _task;
    TaskState _state;

    /// <summary>The fewest steps to its place since the last report or press.</summary>
    int _steps;

    /// <summary>The monster that he fights for it, and the least health that it has had.</summary>
    (GameCharacterInfo? Info, int Health) _enemy;

    double _lastResult;
    double _reminded = double.NegativeInfinity;

    /// <summary>Something has come of it, or nothing can come of it now.</summary>
    public void Restart() => (_lastResult, _steps, _enemy) = (Clock.Time, int.MaxValue, default);

    /// <summary>Each frame. True while the player is to be called, from a hunt that he has ordered only now and then.</summary>
    public bool IsStanding(GameTask task, bool isHuntOrdered)
    {
        if (task != _task || task.taskState != _state || Input.UsedAt > _lastResult)
            Restart();
        (_task, _state) = (task, task.taskState);
        if (HasComeNearer(task) || HasHitEnemy(task))
            _lastResult = Clock.Time;
        if (!isHuntOrdered)
            _reminded = double.NegativeInfinity;
        if (Clock.Time < _lastResult + PatienceSeconds)
            return false;
        if (isHuntOrdered && Clock.Time >= _reminded + SecondsBetweenReminders)
            _reminded = Clock.Time;
        return !isHuntOrdered || Clock.Time < _reminded + ReminderSeconds;
    }

    bool HasComeNearer(GameTask task)
    {
        int steps = !task.IsHere ? OtherMap
            : task.target is { } place && MainCharacter.instance?.controller is { } hero ? hero.At.StepsTo(place.position)
            : 0;
        bool isNearer = steps < _steps;
        _steps = Math.Min(steps, _steps);
        return isNearer;
    }

    /// <summary>A monster that fell at one blow is no longer selected.</summary>
    bool HasHitEnemy(GameTask task)
    {
        bool isHit = _enemy.Info?.m_HP < _enemy.Health;
        if (isHit)
            _enemy.Health = _enemy.Info!.m_HP;
        if (TargetChoice.SelectedEnemy is { m_info: var enemy } && enemy != _enemy.Info && Counts(task, enemy.m_configID))
            _enemy = (enemy, enemy.m_HP);
        return isHit;
    }

    /// <summary>Where a task names a map and no monster, all there bring him nearer to its level. Of a collection only the items
    /// count, for a full bag takes none.</summary>
    static bool Counts(GameTask task, int monster) =>
        task.taskTarget is KillMonster kills ? kills.species == monster : task.IsHere && task.TargetMaps.Count > 0;
}
