namespace Willowgate.Driving;

/// <summary>What a player sees and does. `UiQuery` explains the paths; "@X,Y" is a point of the picture, counted from its upper left
/// corner. An action waits a few seconds for its target, fails if that stays hidden or covered, and ends with `Settle`.</summary>
public partial class Driver
{
    const double TargetSeconds = 5;
    const int DragFrames = 10;

    public static List<string> OpenWindows =>
        Ui.Root is { } root ? [.. UiQuery.Visible(root.Owner).Select(o => o.Get<IUIPanel>()?.GetType().Name).OfType<string>()] : [];

    /// <summary>The floating tips that are on the screen, joined by "|".</summary>
    public static string Tips => string.Join('|', UiQuery.Find(nameof(UIMessageNew)).Select(Read));

    public static bool IsOpen<T>() where T : class, IUIPanel => UIManager.instance.GetUI<T>()?.GetSceneObject().ActiveInScene == true;

    /// <summary>Whether something active matches; it may be covered.</summary>
    public static bool Sees(string path) => UiQuery.Find(path).Count > 0;

    public static List<SceneObject> FindAll(string path) => UiQuery.Find(path);

    /// <summary>The texts of all active labels on and below the object, without markup, joined by "|".</summary>
    public static string Read(SceneObject o) => string.Join('|', UiQuery.Visible(o).Select(UiQuery.TextOf).Where(text => text.Length > 0));

    /// <summary>What can be read and pressed (marked "*") there, a line each: for finding paths.</summary>
    public static string Dump(string path = "") => string.Join('\n', UiQuery.Find(path).SelectMany(UiQuery.Describe));

    public SceneObject Find(string path) => UiQuery.Find(path) is [var first, ..] ? first : throw NotFound(path, "is not shown");

    public string Read(string path) => Read(Find(path));

    /// <summary>The player drags the edge of a headless window.</summary>
    public void Resize(int width, int height)
    {
        var window = (SilentWindow)Platform.Window;
        (window.Width, window.Height) = (width, height);
        Settle();
    }

    public T Open<T>() where T : UnitBase, IUIPanel, new()
    {
        var window = UIManager.instance.OpenUI<T>();
        Settle();
        return window;
    }

    public void Open(string window)
    {
        if (UIManager.instance.OpenUI(window) is null)
            throw Failure($"There is no window {window}.");
        Settle();
    }

    public void Press(string path) => Click(PointOf(path));

    public void Press(SceneObject target) => Click(PointOf(() => [target], target.Name));

    /// <summary>Presses a place in the world, such as a unit's `Owner.Position`.</summary>
    public void PressWorld(Vector3 place)
    {
        Vector3 point = Camera.Main!.WorldToScreen(place);
        Click(new(point.X, point.Y));
    }

    /// <summary>Two clicks at one point. The second comes before the client has received any answer to the first. With `between` the answer
    /// has come, and that has happened.</summary>
    public void DoubleClick(string path, Action? between = null)
    {
        Vector2 point = PointOf(path);
        Server.Invoke(() => Server.HoldsRequests = between is null);
        PressAndRelease(point, FrameSeconds);
        between?.Invoke();
        Wait(between is null ? 0.06 : 0.2);
        PressAndRelease(point, FrameSeconds);
        Server.Invoke(() => Server.HoldsRequests = false);
        Settle();
    }

    public void Hold(string path, double seconds)
    {
        PressAndRelease(PointOf(path), seconds);
        Settle();
    }

    /// <summary>Presses the button and holds it until `Release`. No time passes.</summary>
    public void PressDown(string path) => Fake.Press(PointOf(path));

    public void Release()
    {
        Fake.Release();
        Step();
    }

    public void Hover(string path)
    {
        Fake.Move(PointOf(path));
        Settle();
    }

    public void Drag(string from, string to)
    {
        Vector2 start = PointOf(from);
        Drag(start, ParsePoint(to) ?? UiQuery.CentreOf(Find(to)));
    }

    /// <summary>Drags by that many pixels to the right and down.</summary>
    public void Drag(string from, float right, float down)
    {
        Vector2 start = PointOf(from);
        Drag(start, start + new Vector2(right, -down));
    }

    /// <summary>What is held or dragged is cancelled, as when the player goes to another window.</summary>
    public void LosePointer() => Pointer.Run(new() { Focused = false });

    /// <summary>Turns the wheel over the target; negative notches scroll down.</summary>
    public void Wheel(string path, float notches)
    {
        Fake.Move(PointOf(path));
        Step();
        Fake.Wheel(notches);
        Settle();
    }

    /// <summary>Clicks into a text field and replaces its text.</summary>
    public void Type(string path, string text)
    {
        Press(path);
        Fake.Hold(Key.LeftControl, true);
        Fake.Key(Key.A);
        Step();
        Fake.Hold(Key.LeftControl, false);
        Step();
        Fake.Key(Key.Backspace);
        Step();
        Fake.Type(text);
        Settle();
    }

    public void PressKey(Key key, double seconds = FrameSeconds)
    {
        Fake.Hold(key, true);
        Wait(seconds);
        Fake.Hold(key, false);
        Settle();
    }

    void Click(Vector2 point)
    {
        PressAndRelease(point, FrameSeconds);
        Settle();
    }

    void PressAndRelease(Vector2 point, double seconds)
    {
        Fake.Press(point);
        Wait(seconds);
        Fake.Release();
        Step();
    }

    void Drag(Vector2 start, Vector2 end)
    {
        Fake.Press(start);
        Step();
        for (int i = 1; i <= DragFrames; i++)
        {
            Fake.Move(Vector2.Lerp(start, end, (float)i / DragFrames));
            Step();
        }
        Fake.Release();
        Settle();
    }

    Vector2 PointOf(string path) => ParsePoint(path) ?? PointOf(() => UiQuery.Find(path), path);

    Vector2 PointOf(Func<List<SceneObject>> find, string path)
    {
        for (double end = Clock.Real + TargetSeconds; Clock.Real < end; Wait(0.1))
            if (find().Select(UiQuery.PointOn).FirstOrDefault(static point => point is not null) is { } point && Ui.TakesPress(point))
                return point;
        if (find() is not [var first, ..])
            throw NotFound(path, "is not shown");
        throw NotFound(path, $"cannot be pressed; the pointer finds {Ui.Top(UiQuery.CentreOf(first))?.ToString() ?? "nothing"} there");
    }

    static Vector2? ParsePoint(string text) =>
        text.StartsWith('@') && text[1..].Split(',') is [var x, var y] ? new(float.Parse(x), Screen.Height - float.Parse(y)) : null;

    DriverException NotFound(string path, string why)
    {
        string window = path.Split('/')[0];
        string there = OpenWindows.Contains(window) ? "\n" + string.Join('\n', Dump(window).Split('\n').Take(60)) : "";
        return new($"\"{path}\" {why}.\nOpen windows: {string.Join(", ", OpenWindows)}{there}");
    }
}
