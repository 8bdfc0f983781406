namespace Willowgate;

/// <summary>The parent of all server-driven units except the NPCs. Loads the models of all, the NPCs too, a few
/// per frame, newest request first.</summary>
public sealed class UnitRoot : MonoSingleInstanceDontDestroy<UnitRoot>
{
    const int ModelsPerFrame = 6;

    /// <summary>Once a frame has spent this long on models, the rest wait for the next.</summary>
    const double BudgetSeconds = 0.003;

    readonly List<MessageCharacterController> _waiting = [];
    long _frame;

    /// <summary>Preloaded and kept, so that the first effect does not stall a frame.</summary>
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
        // A slow frame runs several fixed steps; loading in each would make it slower still.
        if (_waiting.Count == 0 || _frame == Clock.Frame)
            return;
        _frame = Clock.Frame;
        double end = Clock.Real + BudgetSeconds;
        for (int loaded = 0; loaded < ModelsPerFrame && _waiting.Count > 0 && Clock.Real < end;)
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
