namespace Engine.Tests.Interface;

public sealed class PlacingTests : Headless
{
    readonly SceneObject _root = new("UI Root");

    public PlacingTests() => _root.Add<UiRoot>();

    [Theory]
    [InlineData(Side.TopLeft, -960, 540)]
    [InlineData(Side.Bottom, 0, -540)]
    [InlineData(Side.Right, 960, 0)]
    public void An_anchor_stays_at_its_edge_of_the_screen(Side side, float x, float y)
    {
        var anchor = new SceneObject("anchor", new SceneObject("holder", _root) { Position = new(30, 0, 0) }).Add<ScreenAnchor>();
        anchor.Side = side;
        App.Step();
        Assert.Equal(new Vector3(x - 30, y, 0), anchor.Owner.Position);
    }

    Sprite Widget(string name, SceneObject parent, int width, int height)
    {
        var sprite = new SceneObject(name, parent).Add<Sprite>();
        (sprite.Width, sprite.Height) = (width, height);
        return sprite;
    }

    [Fact]
    public void A_stretched_widget_keeps_to_the_edges_that_are_given()
    {
        var frame = Widget("frame", _root, 600, 400);
        frame.Owner.Position = new(100, 50, 0);
        var head = Widget("head", frame.Owner, 10, 40);
        head.Pivot = Pivot.TopLeft;
        head.StretchTo = frame.Owner;
        head.Left = 20;
        head.Right = -30;
        head.Top = -5;
        var shade = Widget("shade", frame.Owner, 10, 10);
        shade.StretchTo = Ui.Screen;
        shade.Left = 0;
        shade.Right = 0;
        shade.Top = 0;
        shade.Bottom = 0;
        App.Step();
        Assert.Equal((550, 40, new Vector3(-280, 195, 0)), (head.Width, head.Height, head.Owner.Position));
        Assert.Equal((1920, 1080, new Vector3(-100, -50, 0)), (shade.Width, shade.Height, shade.Owner.Position));

        frame.Width = 700;
        App.Step();
        Assert.Equal(650, head.Width);
    }

    [Fact]
    public void Bounds_follow_every_change_below()
    {
        var holder = new SceneObject("holder", _root) { Position = new(500, 0, 0) };
        Widget("a", holder, 100, 20);
        var b = Widget("b", holder, 10, 10);
        b.Owner.Position = new(100, 0, 0);
        Assert.Equal(new Rect(-50, -10, 155, 20), Ui.Bounds(holder, holder));
        Assert.Equal(new Rect(450, -10, 155, 20), Ui.Bounds(holder, _root));
        b.Owner.Position = new(100, 50, 0);
        Assert.Equal(new Rect(-50, -10, 155, 65), Ui.Bounds(holder, holder));
        b.Owner.Active = false;
        Assert.Equal(new Rect(-50, -10, 100, 20), Ui.Bounds(holder, holder));
    }

    [Fact]
    public void A_hidden_tree_has_bounds_too()
    {
        var holder = new SceneObject("holder", _root) { Active = false };
        var row = Widget("row", holder, 100, 20);
        Assert.Equal(new Rect(-50, -10, 100, 20), Ui.Bounds(holder, holder));
        row.Owner.Position = new(0, 10, 0);
        Assert.Equal(new Rect(-50, 0, 100, 20), Ui.Bounds(holder, holder));
    }

    [Fact]
    public void Resizing_the_window_moves_the_edges_and_redraws_the_glyphs()
    {
        var anchor = new SceneObject("anchor", _root).Add<ScreenAnchor>();
        anchor.Side = Side.BottomRight;
        var label = new SceneObject("label", _root).Add<Label>();
        label.Text = "Level 60";
        App.Step();
        int width = label.Width;
        Assert.Equal(1, label.Sheet!.Canvas.Density);

        var window = (SilentWindow)Platform.Window;
        (window.Width, window.Height) = (1000, 540);
        App.Step();
        App.Step();
        Assert.Equal(new Vector3(1000, -540, 0), anchor.Owner.Position);
        Assert.Equal((0.5f, width), (label.Sheet.Canvas.Density, label.Width));
    }
}
