namespace Willowgate;

/// <summary>`Shared/CountPicker`: a number between two limits, typed or stepped. Plus and minus repeat while they are held.</summary>
public sealed class CountPicker : Component
{
    const float RepeatDelaySeconds = 0.38f, RepeatSeconds = 0.02f;

    /// <summary>The longer a button is held, the nearer each repeat comes to this many steps.</summary>
    const int FastestStep = 12;

    [Field] TextField field = null!;
    [Field] SceneObject minus = null!;
    [Field] SceneObject plus = null!;

    /// <summary>What plus and minus add and take.</summary>
    [Field] int stepSize = 1;

    const int BadCountText = 70114;

    int _least, _most;
    DelayedCall? _repeat;

    [Own] public int Value { get; private set; }

    /// <summary>After every change of `Value`, by `Set` too.</summary>
    public Signal<int> Changed { get; } = new();

    /// <summary>Plus (1) or minus (-1) was pressed at its limit.</summary>
    public Signal<int> LimitReached { get; } = new();

    /// <summary>False while the field is empty, or holds the beginning of a number that is still too low.</summary>
    [Own] public bool IsTextValid => this.field.Value == $"{Value}";

    /// <summary>The same, and tells the player. For the button that acts on the number.</summary>
    public bool CheckText()
    {
        if (!IsTextValid)
            UIMessageNew.AddString(Helpers.Language(BadCountText));
        return IsTextValid;
    }

    /// <summary>A `most` below `least` counts as `least`.</summary>
    public void Set(int value, int least, int most)
    {
        _least = least;
        _most = Math.Max(most, least);
        Choose(value);
    }

    /// <summary>Shows a number that may lie beyond the limits; they hold again from the next change on.</summary>
    public void Preset(int value)
    {
        int before = Value;
        Value = value;
        field.SetQuietly($"{Value}");
        if (Value != before)
            Changed.Raise(Owner, Value);
    }

    /// <summary>Keeps the number, and what is being typed, as far as it still fits; without `cuts`
    /// also beyond that, as `Preset` does.</summary>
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

    /// <summary>An empty field, or the first digits of a number that is still too low, stay as
    /// they are, so that typing can go on.</summary>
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
