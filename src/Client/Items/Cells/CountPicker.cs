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

    /// What plus and minus add and take.
    [Field] int stepSize = 1;

    const int BadCountText = 70114;

    int _least, _most;
    DelayedCall? _repeat;

    [Own] public int Value { get; private set; }

    /// After every change of `Value`, by `Set` too.
    public Signal<int> Changed { get; } = new();

    /// Plus (1) or minus (-1) was pressed at its limit.
    public Signal<int> LimitReached { get; } = new();

    /// False while the field is empty, or holds the beginning of a number that is still too low.
    [Own] public bool IsTextValid => this.field.Value == $"{Value}";

    /// The same, and tells the player. For the button that acts on the number.
    public bool CheckText()
    {
        if (!IsTextValid)
            UIMessageNew.AddString(Helpers.Language(BadCountText));
        return IsTextValid;
    }

    /// A `most` below `least` counts as `least`.
    public void Set(int value, int least, int most)
    {
        _least = least;
        _most = Math.Max(most, least);
        Choose(value);
    }

    /// Shows a number that may lie beyond the limits; they hold again from the next change on.
    public void Preset(int value)
    {
        int before = Value;
        Value = value;
        field.SetQuietly($"{Value}");
        if (Value != before)
            Changed.Raise(Owner, Value);
    }

    /// Keeps the number, and what is being typed, as far as it still fits; without `cuts` also beyond that, as `Preset` does.
    public void SetMost(int most, bool cuts = true)
    {
        _most = Math.Max(most, _least);
        if (cuts && Value > _most)
            Choose(_most);
    }

    protected override void OnCreated()
    {
        Ui.Listen(minus).Press.Add((_, isDown) => Hold(-1, isDown));
        Ui.Listen(plus).Press.Add((_, isDown) => Hold(1, isDown));
    }

    protected override void OnDisabled() => _repeat?.Cancel();

    void ChooseLeast() => Choose(_least);
    void ChooseMost() => Choose(_most);

    /// An empty field, or the first digits of a number that is still too low, stay as they are, so that typing can go on.
    void OnTyped()
    {
        string text = field.Value;
        Choose(long.TryParse(text, out long typed) ? typed : _least);
        if (text.Length == 0 || (typed > 0 && typed < _least))
            field.SetQuietly(text);
    }

    void Hold(int step, bool isDown)
    {
        _repeat?.Cancel();
        if (!isDown)
            return;
        if (Value == (step > 0 ? _most : _least))
            LimitReached.Raise(Owner, step);
        double pressedAt = Clock.Real;
        Step();
        _repeat = Every(RepeatDelaySeconds, RepeatSeconds, Step, real: true);

        void Step()
        {
            int seconds = (int)(Clock.Real - pressedAt);
            Choose(Value + step * stepSize * (1L + FastestStep * seconds / (seconds + 2)));
        }
    }

    void Choose(long value) => Preset((int)Math.Clamp(value, _least, _most));
}
