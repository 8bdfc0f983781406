using Willowgate.PracticeServer;

namespace Willowgate.Driving;

/// A restless player: seeded random presses, drags and typing on whatever is visible, with changes of map and role, deaths and lost
/// connections between.
public sealed class Monkey(Driver game, int seed)
{
    const double FrameSeconds = 0.1;
    const int KeptSteps = 25, MostPressesToReturn = 150;

    static readonly string[] s_texts = ["", "1", "0", "-1", "99999999999", "青柳", "[ff0000]红[-]", "[url=1,2]", "{0}", "小满", "a b", new('柳', 300)];
    static readonly string[] s_waysOut = ["close", "away", "mask", "no", "left", "center", "skip"];

    static readonly Vector2 s_nearCorner = new(4, 4);

    readonly Random _random = new(seed);
    readonly Queue<string> _steps = [];
    readonly Dictionary<string, int> _presses = [];

    /// The classes of all windows that have been open.
    public SortedSet<string> SeenWindows { get; } = [];

    public string LastSteps => $"Seed {seed}, last steps:\n  {string.Join("\n  ", _steps)}";

    static bool IsPlaying => GameStateMachine.instance.In(GameStateEnum.Game_Play);

    /// One action, or now and then something that happens to a player.
    public void Act()
    {
        if (!IsPlaying)
            ChangeRole();
        switch (_random.Next(1000))
        {
            case < 2: ChangeRole(); break;
            case < 4: Command($"map {Pick([1001, 1002, 1003, 1004])}"); break;
            case < 6: Command($"prop {(int)RoleProperty.Health} 0"); break;
            case < 7: LoseConnection(); break;
            default: Touch(); break;
        }
    }

    /// One press, double click, drag, turn of the wheel or typed text.
    public void Touch()
    {
        if (Choose(Targets()) is not var (target, point))
        {
            Wait(1);
            return;
        }
        int kind = _random.Next(20);
        Note($"{(kind switch { 0 => "double", 1 => "drag", 2 => "wheel", _ => "press" })} {PathOf(target)}");
        if (kind == 1)
            Drag(point, new(_random.Next(Screen.Width), _random.Next(Screen.Height)));
        else if (kind == 2)
        {
            Fake.Move(point);
            Fake.Wheel(_random.Next(-5, 6));
        }
        else
            for (int clicks = kind == 0 ? 2 : 1; clicks > 0; clicks--)
                Click(point);
        if (target.Live()?.Get<TextField>() is not null)
            Fake.Type(Pick(s_texts));
        Wait(_random.Next(10) == 0 ? 0.6 : 0.2);
    }

    /// Presses ways out, or anything where there is none, until nothing lies over the main screen. False when that does not happen.
    public bool ReturnToMainScreen()
    {
        for (int presses = 0; presses < MostPressesToReturn; presses++)
        {
            if (!IsPlaying)
                ChangeRole();
            if (Driver.Sees("UIMain") && !Driver.Sees("shade"))
                return true;
            var targets = Targets();
            var waysOut = targets.FindAll(target => s_waysOut.Contains(target.Name));
            if ((Choose(waysOut) ?? Choose(targets)) is var (target, point))
            {
                Note($"leave by {PathOf(target)}");
                Click(point);
            }
            Wait(0.5);
        }
        return false;
    }

    /// All that has a box, but for the button that ends the program.
    static List<SceneObject> Targets() =>
        [.. UiQuery.Visible(Ui.Root!.Owner).Where(o => o.Get<Box>() is { Running: true } && (o.Get<Button>() is null || Driver.Read(o) != "退出游戏"))];

    static string PathOf(SceneObject o) => o.Get<IUIPanel>()?.GetType().Name ?? (o.Parent is { } parent ? $"{PathOf(parent)}/{o.Name}" : o.Name);

    /// What has been pressed least comes first, so that a list of many rows does not crowd out the one button beside it.
    (SceneObject Target, Vector2 Point)? Choose(List<SceneObject> targets)
    {
        foreach (var (target, path) in targets.Select(o => (o, Path: PathOf(o))).OrderBy(o => (_presses.GetValueOrDefault(o.Path) + 1) * _random.NextDouble()))
            if (PointOn(target) is { } point)
            {
                _presses[path] = _presses.GetValueOrDefault(path) + (s_waysOut.Contains(target.Name) ? 3 : 1);
                return (target, point);
            }
        return null;
    }

    /// The middle, or for something that lies behind others a place near a corner of the screen.
    static Vector2? PointOn(SceneObject target) => Ui.Top(UiQuery.CentreOf(target)) == target ? UiQuery.PointOn(target)
        : s_waysOut.Contains(target.Name) && Ui.Top(s_nearCorner) == target ? s_nearCorner : null;

    void Click(Vector2 point)
    {
        Fake.Press(point);
        game.Step();
        Fake.Release();
        game.Step();
    }

    void Drag(Vector2 from, Vector2 to)
    {
        Fake.Press(from);
        game.Step();
        foreach (float share in (float[])[0.5f, 1])
        {
            Fake.Move(Vector2.Lerp(from, to, share));
            game.Step(FrameSeconds);
        }
        Fake.Release();
    }

    void ChangeRole()
    {
        var role = Pick(Enum.GetValues<SampleRole>());
        Note($"as {role}");
        game.Enter(role);
    }

    /// A command that does not fit the moment is no fault.
    void Command(string line)
    {
        Note($"server {line}");
        game.Server.TryCommand(line, out _);
        game.Settle();
    }

    void LoseConnection()
    {
        Note("connection lost");
        game.Server.Invoke(() => game.Server.Playing.ToList().ForEach(session => session.Close()));
        Wait(5);
    }

    void Wait(double seconds)
    {
        game.Wait(seconds, FrameSeconds);
        SeenWindows.UnionWith(Driver.OpenWindows);
    }

    void Note(string step)
    {
        _steps.Enqueue(step);
        if (_steps.Count > KeptSteps)
            _steps.Dequeue();
    }

    T Pick<T>(T[] choices) => choices[_random.Next(choices.Length)];
}
