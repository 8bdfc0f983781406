namespace Willowgate.Driving;

/// <summary>A restless player: seeded random presses, drags, keys and typing on whatever is visible. `Monkey.Events.cs`
/// has what happens to him between.</summary>
public sealed partial class Monkey(Driver game, int seed, MonkeyMemory memory)
{
    /// <summary>The longest frame that the clock takes.</summary>
    const double FrameSeconds = 0.2;
    const int KeptSteps = 25, MostPressesToReturn = 150;

    static readonly string[] s_texts =
        ["", "1", "0", "-1", "20", "99999999999", "青柳", "[ff0000]红[-]", "[url=1,2]", "{0}", "小满",
            "a b", "monkey01", new('柳', 300)];
    static readonly string[] s_closerNames = ["close", "away", "mask", "no", "left", "center", "skip"];
    static readonly Key[] s_keys = [Key.Left, Key.Right, Key.Up, Key.Down, Key.Q, Key.W, Key.E,
        Key.Escape, Key.Enter, Key.Tab, Key.Backspace];

    static readonly Vector2 s_nearCorner = new(4, 4);

    readonly Random _random = new(seed);
    readonly Queue<string> _steps = [];

    /// <summary>Typed again now and then, as a password is.</summary>
    string _lastText = "";

    public string LastSteps => $"Last steps:\n  {string.Join("\n  ", _steps)}";

    static bool IsPlaying => GameStateMachine.instance.In(GameStateEnum.Game_Play);

    /// <summary>One press, double click, long press, drag, turn of the wheel, key or typed text.</summary>
    public void Act()
    {
        Maths.Seed(_random.Next());
        int kind = _random.Next(100);
        if (kind < 2)
            HoldKey(Pick(s_keys));
        else if (kind < 4 || memory.Choose(MonkeyTarget.All(), PointOn, _random) is not var (target, point))
            PressAnywhere();
        else
            Use(target, point);
        game.Step(FrameSeconds);
        if (_random.Next(20) == 0)
            Wait(1);
    }

    /// <summary>Presses close buttons, or anything where there is none, until nothing lies over the main screen.
    /// False when that does not happen.</summary>
    public bool ReturnToMainScreen()
    {
        EndSlowness();
        for (int presses = 0; presses < MostPressesToReturn; presses++)
        {
            if (!IsPlaying)
                LogInAgain();
            if (IsMainScreenFree())
                return true;
            var targets = MonkeyTarget.All();
            _random.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(targets));
            if (targets.OrderBy(target => !IsCloser(target)).FirstOrDefault(target => PointOn(target) is not null) is { } closer)
            {
                Note($"leave by {closer.Name}");
                Click(PointOn(closer)!.Value);
            }
            Wait(presses < 5 ? FrameSeconds : 1);
        }
        return false;
    }

    /// <summary>The button of the bag can be pressed.</summary>
    static bool IsMainScreenFree() =>
        !Driver.Sees("shade") && UiQuery.Find("UIMain/UIPlayerBag").Exists(bag => UiQuery.PointOn(bag) is not null);

    static bool IsCloser(MonkeyTarget target) => s_closerNames.Contains(target.Object.Name);

    /// <summary>Its middle, or for a close button that lies behind its window a place near a corner of the screen.</summary>
    static Vector2? PointOn(MonkeyTarget target) =>
        target.Point ?? (IsCloser(target) && Ui.Top(s_nearCorner) == target.Object ? s_nearCorner : null);

    void Use(MonkeyTarget target, Vector2 point)
    {
        switch (_random.Next(30))
        {
            case 0:
                Note($"double click {target.Name}");
                DoubleClick(point);
                break;
            case 1:
                Note($"press twice, with the answer between, {target.Name}");
                ClickTwice(point);
                break;
            case 2 or 3:
                Drag(target, point);
                break;
            case 4:
                Note($"wheel over {target.Name}");
                Fake.Move(point);
                Fake.Wheel(_random.Next(-5, 6));
                break;
            case 5:
                Note($"hold {target.Name}");
                Fake.Press(point);
                Wait(1.2);
                Fake.Release();
                break;
            default:
                Note($"press {target.Name}");
                Click(point);
                break;
        }
        if (target.Object.Live()?.Get<TextField>() is not null)
            Type(_lastText = _random.Next(3) == 0 ? _lastText : Pick(s_texts));
    }

    void PressAnywhere()
    {
        var point = AnyPoint();
        Note($"press {point}, on {Ui.Top(point)?.Name ?? "the world"}");
        Click(point);
    }

    void Click(Vector2 point)
    {
        Fake.Press(point);
        game.Step(0);
        Fake.Release();
        game.Step(0);
    }

    /// <summary>The second click comes before any answer to the first.</summary>
    void DoubleClick(Vector2 point)
    {
        HoldRequests(true);
        Click(point);
        game.Step();
        Click(point);
        HoldRequests(_slowActions > 0);
    }

    /// <summary>Onto another target, or to any point.</summary>
    void Drag(MonkeyTarget target, Vector2 from)
    {
        var to = (_random.Next(2) == 0 ? Pick(MonkeyTarget.All()).Point : null) ?? AnyPoint();
        Note($"drag {target.Name} to {to}");
        Fake.Press(from);
        game.Step(_random.Next(2) * FrameSeconds);
        foreach (float share in (float[])[0.5f, 1])
        {
            Fake.Move(Vector2.Lerp(from, to, share));
            game.Step();
        }
        Fake.Release();
    }

    void HoldKey(Key key)
    {
        Note($"key {key}");
        Fake.Hold(key, true);
        Wait(_random.Next(1, 4) * FrameSeconds);
        Fake.Hold(key, false);
    }

    /// <summary>Mostly in place of the field's text.</summary>
    void Type(string text)
    {
        Note($"type \"{text[..Math.Min(text.Length, 20)]}\"");
        if (_random.Next(4) > 0)
        {
            Fake.Hold(Key.LeftControl, true);
            Fake.Key(Key.A);
            game.Step(0);
            Fake.Hold(Key.LeftControl, false);
            game.Step(0);
        }
        Fake.Type(text);
        game.Step(0);
        if (_random.Next(3) == 0)
            Fake.Key(Key.Enter);
    }

    void Wait(double seconds) => game.Wait(seconds, FrameSeconds);

    void Note(string step)
    {
        _steps.Enqueue(step);
        if (_steps.Count > KeptSteps)
            _steps.Dequeue();
    }

    Vector2 AnyPoint() => new(_random.Next(Screen.Width), _random.Next(Screen.Height));

    T Pick<T>(IEnumerable<T> choices) => choices.ElementAt(_random.Next(choices.Count()));
}
