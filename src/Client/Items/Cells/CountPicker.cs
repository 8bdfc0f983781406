namespace Willowgate;

/// `Shared/CountPicker`: a number between two limits, typed or stepped. Plus and minus repeat while they are held.
public sealed class CountPicker : Component
{
    const float RepeatDelaySeconds = 0.38f, RepeatSeconds = 0.02f;

    /// The longer a button is held, the nearer each repeat comes to this many steps.
    const int FastestStep = 12;

    [Field] TextField field = null!;
    [Field] SceneObject minus = null!;
    [Field] SceneObject plus = null!;

    int _least, _most;
    DelayedCall? _repeat;

    [Own] public int Value { get; private set; }

    /// After every change of `Value`, by `Set` too.
    public Signal<int> Changed { get; } = new();

    /// A `most` below `least` counts as `least`.
    public void Set(int value, int least, int most)
    {
        _least = least;
        _most = Math.Max(most, least);
        Choose(value);
    }

    protected override void OnCreated()
    {
        Ui.Listen(minus).Press.Add((_, isDown) => Hold(-1, isDown));
        Ui.Listen(plus).Press.Add((_, isDown) => Hold(1, isDown));
    }

    protected override void OnDisabled() => _repeat?.Cancel();

    void ChooseLeast() => Choose(_least);
    void ChooseMost() => Choose(_most);

    /// An emptied field stays empty, so that another number can be typed.
    void OnTyped()
    {
        bool isEmpty = field.Value.Length == 0;
        Choose(long.TryParse(field.Value, out long typed) ? typed : _least);
        if (isEmpty)
            field.SetQuietly("");
    }

    void Hold(int step, bool isDown)
    {
        _repeat?.Cancel();
        if (!isDown)
            return;
        double pressedAt = Clock.Real;
        Step();
        _repeat = Every(RepeatDelaySeconds, RepeatSeconds, Step, real: true);

        void Step()
        {
            int seconds = (int)(Clock.Real - pressedAt);
            Choose(Value + step * (1L + FastestStep * seconds / (seconds + 2)));
        }
    }

    void Choose(long value)
    {
        int before = Value;
        Value = (int)Math.Clamp(value, _least, _most);
        field.SetQuietly($"{Value}");
        if (Value != before)
            Changed.Raise(Owner, Value);
    }
}
