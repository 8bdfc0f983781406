namespace Engine.Tests.Interface;

/// <summary>An interface of 1920 x 1080 units, one pixel each, whose middle is (0, 0).</summary>
public abstract class Stage : Headless
{
    protected SceneObject Root { get; }

    protected Stage()
    {
        Root = new SceneObject("UI Root");
        Root.Add<UiRoot>();
        Root.Add<Panel>();
    }

    /// <summary>A coloured rectangle that can be touched.</summary>
    protected static SceneObject Tile(string name, SceneObject parent, float x, float y, int width = 100, int height = 100, int depth = 0)
    {
        var tile = new SceneObject(name, parent) { Position = new(x, y, 0) };
        var image = tile.Add<Image>();
        (image.Width, image.Height, image.Depth) = (width, height, depth);
        tile.Add<Box>();
        return tile;
    }

    /// <summary>The pixel at a position in the interface.</summary>
    protected static Vector2 At(float x, float y) => new(960 + x, 540 + y);

    protected static void Press(float x, float y) { Fake.Press(At(x, y)); App.Step(); }
    protected static void Move(float x, float y) { Fake.Move(At(x, y)); App.Step(); }
    protected static void Release() { Fake.Release(); App.Step(); }

    protected static void Click(SceneObject o)
    {
        Assert.True(Fake.Click(o));
        App.Step();
    }
}

/// <summary>Records the pointer events of its object.</summary>
public sealed class PointerRecorder : Component, IPointer
{
    public string Heard { get; private set; } = "";
    public Vector2 Way { get; private set; }
    public bool TakesDrags { get; set; }
    public bool ClicksAfterSlip { get; set; }
    public Action<PointerEvent>? Then;

    public void OnPointer(in PointerEvent e)
    {
        bool paired = e.Kind is PointerKind.Press or PointerKind.Select or PointerKind.Hover;
        if (e.Kind != PointerKind.Drag || !Heard.EndsWith("Drag ", StringComparison.Ordinal))
            Heard += e.Kind + (paired ? e.On ? "+ " : "- " : " ");
        Way += e.Delta;
        Then?.Invoke(e);
    }
}
