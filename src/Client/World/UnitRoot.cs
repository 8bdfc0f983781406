namespace Willowgate;

/// All units that the server drives stand below this object. It dresses them, a few at a time, whoever came last first.
public sealed class UnitRoot : MonoSingleInstanceDontDestroy<UnitRoot>
{
    const int FiguresAStep = 6;

    readonly List<MessageCharacterController> _waiting = [];
    long _frame;

    public void Dress(MessageCharacterController unit)
    {
        if (!_waiting.Contains(unit))
            _waiting.Add(unit);
    }

    protected override void OnStep()
    {
        // A slow frame makes up for several steps; more figures would only make it slower.
        if (_frame == Clock.Frame)
            return;
        _frame = Clock.Frame;
        for (int dressed = 0; dressed < FiguresAStep && _waiting.Count > 0;)
        {
            var unit = _waiting[^1];
            _waiting.RemoveAt(_waiting.Count - 1);
            if (!unit.IsAlive)
                continue;
            unit.Dress();
            dressed++;
        }
    }
}
