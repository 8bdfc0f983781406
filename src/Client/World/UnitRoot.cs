using System.Diagnostics;

namespace Willowgate;

/// All units that the server drives stand below this object. It dresses them, a few at a time, whoever came last first.
public sealed class UnitRoot : MonoSingleInstanceDontDestroy<UnitRoot>
{
    const int ModelsPerFrame = 6;

    /// A figure that nobody has worn yet is read from its files first. When that has taken so long, the others wait for the next frame.
    const double BudgetMilliseconds = 3;

    readonly List<MessageCharacterController> _waiting = [];
    long _frame;

    /// Read ahead, and kept: the first blow or poison must not hold up the game.
    Loading<Atlas>? _effects;

    public void QueueModelLoad(MessageCharacterController unit)
    {
        if (!_waiting.Contains(unit))
            _waiting.Add(unit);
    }

    protected override void OnStart()
    {
        _effects = Assets.LoadAsync<Atlas>("Effects");
        float interval = PlayerManager.GetScreenShowPlayerNumCheckTime;
        Every(interval, interval, PlayerManager.instance.ResortVisible);
    }

    protected override void OnStep()
    {
        // A slow frame makes up for several steps; more figures would only make it slower.
        if (_waiting.Count == 0 || _frame == Clock.Frame)
            return;
        _frame = Clock.Frame;
        long begun = Stopwatch.GetTimestamp();
        for (int loaded = 0; loaded < ModelsPerFrame && _waiting.Count > 0 && Stopwatch.GetElapsedTime(begun).TotalMilliseconds < BudgetMilliseconds;)
        {
            var unit = _waiting[^1];
            _waiting.RemoveAt(_waiting.Count - 1);
            if (!unit.IsAlive)
                continue;
            unit.LoadModel();
            loaded++;
        }
    }
}
