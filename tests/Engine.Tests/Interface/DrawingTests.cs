namespace Engine.Tests.Interface;

/// <summary>What is drawn again, and what is not.</summary>
public sealed class DrawingTests : Headless
{
    readonly SceneObject _root = new("UI Root");
    readonly SceneObject _window;
    readonly Atlas _atlas = new() { Texture = new(64, 64) };

    public DrawingTests()
    {
        _root.Add<UiRoot>();
        _atlas.Pictures.Add(new() { Name = "tile", Rect = new(0, 0, 32, 32), Border = new(4, 4, 4, 4) });
        _atlas.Changed();
        _window = new("window", _root);
        _window.Add<Panel>();
    }

    Sprite Tile(float x)
    {
        var tile = new SceneObject("tile", _window) { Position = new(x, 0, 0) }.Add<Sprite>();
        tile.Atlas = _atlas;
        tile.Picture = "tile";
        tile.Width = 20;
        tile.Height = 20;
        return tile;
    }

    ReadOnlySpan<Vertex> Corners => _window.Panel!.Sheets[0].Canvas.Vertices;

    public sealed class CountingWidget : Widget
    {
        public int Draws { get; private set; }

        internal override void Draw(Canvas canvas) => Draws++;
    }

    [Fact]
    public void A_change_that_keeps_its_quads_does_not_redraw_the_other_widgets()
    {
        var tile = Tile(0);
        var other = new SceneObject("other", _window).Add<CountingWidget>();
        App.Step();
        int draws = other.Draws;
        tile.Color = new(1, 0, 0, 1);
        App.Step();
        Assert.Equal(draws, other.Draws);
    }

    public sealed class PictureRow : Widget
    {
        internal Texture[] Textures { get; set; } = [];

        internal override void Draw(Canvas canvas)
        {
            foreach (var texture in Textures)
            {
                canvas.Use(texture);
                canvas.Quad(0, 0, 1, 1, default, Vector4.One);
            }
        }
    }

    [Fact]
    public void A_widget_whose_pictures_spread_over_two_draw_calls_keeps_them_when_it_is_redrawn()
    {
        PictureRow Row(int pictures)
        {
            var row = new SceneObject("row", _window).Add<PictureRow>();
            row.Textures = [.. Enumerable.Range(0, pictures).Select(_ => new Texture(1, 1))];
            return row;
        }
        Row(TextureSlots.Count - 1);
        var row = Row(2);
        App.Step();
        var before = Corners.ToArray();
        row.Redraw();
        App.Step();
        Assert.Equal(before, Corners.ToArray());
    }

    [Fact]
    public void A_minimised_window_is_not_drawn()
    {
        new SceneObject("Camera", _root).Add<Camera>();
        var (window, renderer) = ((SilentWindow)Platform.Window, (SilentRenderer)Platform.Renderer);
        App.Step();
        int passes = renderer.Passes;
        window.IsMinimised = true;
        App.Step();
        Assert.Equal(passes, renderer.Passes);
        window.IsMinimised = false;
        App.Step();
        Assert.True(renderer.Passes > passes);
    }

    [Fact]
    public void The_last_frame_stays_on_the_screen_until_the_next_page_has_its_pictures()
    {
        new SceneObject("Camera", _root).Add<Camera>();
        Clock.Reset(byHand: false);
        App.Step();
        Assert.True(Screen.IsHeld);

        var row = new SceneObject("row", _window).Add<PictureRow>();
        // More than one frame sends to the GPU.
        row.Textures = [new(2048, 2048), new(2048, 2048)];
        App.Step();
        Assert.True(Screen.IsHeld);
        Steps(0.2);
        Assert.False(Screen.IsHeld);

        bool isBuilt = false;
        Screen.HoldUntil(() => isBuilt);
        Steps(0.2);
        Assert.True(Screen.IsHeld);
        isBuilt = true;
        Steps(0.2);
        Assert.False(Screen.IsHeld);

        // What never comes does not stop the game.
        Screen.HoldUntil(static () => false);
        Steps(3);
        Assert.False(Screen.IsHeld);
    }

    [Fact]
    public void A_change_rewrites_only_its_own_vertices()
    {
        var first = Tile(-50);
        var second = Tile(50);
        App.Step();
        Assert.Equal(8, Corners.Length);
        Assert.Equal(new Vector3(40, -10, 0), Corners[4].Position);

        second.Owner.Position = new(60, 0, 0);
        App.Step();
        Assert.Equal(new Vector3(50, -10, 0), Corners[4].Position);
        second.Color = new(1, 0, 0, 0.5f);
        App.Step();
        Assert.Equal((new Vector3(50, -10, 0), 0x800000ffu), (Corners[4].Position, Corners[4].Color));
        Assert.Equal((new Vector3(-60, -10, 0), uint.MaxValue), (Corners[0].Position, Corners[0].Color));

        // Nine pieces in place of one: everything is redrawn, in order.
        first.Form = SpriteForm.Sliced;
        App.Step();
        Assert.Equal(40, Corners.Length);
        Assert.Equal(new Vector3(50, -10, 0), Corners[36].Position);
    }

    [Fact]
    public void A_bar_that_is_lower_than_its_picture_keeps_both_edges()
    {
        _atlas.Pictures.Add(new() { Name = "bar", Rect = new(0, 0, 32, 32), Border = new(4, 0, 4, 0) });
        _atlas.Changed();
        var bar = Tile(0);
        (bar.Picture, bar.Form, bar.Height) = ("bar", SpriteForm.Sliced, 14);
        App.Step();
        Assert.Equal([0.5f, 1], Corners.ToArray().Select(corner => corner.At.Y).Distinct().Order());
    }

    [Fact]
    public void Thousands_of_widgets_that_move_at_once_are_all_updated()
    {
        var tiles = Enumerable.Range(0, 5000).Select(i => Tile(i)).ToArray();
        App.Step();
        for (int i = 0; i < tiles.Length; i++)
            tiles[i].Owner.Position = new(i * 2, 0, 0);
        App.Step();
        for (int i = 0; i < tiles.Length; i++)
            Assert.Equal(i * 2 - 10, Corners[i * 4].Position.X);
    }

    [Fact]
    public void A_window_that_moves_or_fades_keeps_its_vertices()
    {
        Tile(0);
        App.Step();
        int mesh = _window.Panel!.Sheets[0].Mesh;
        var before = Corners.ToArray();
        _window.Position = new(300, 200, 0);
        _window.Panel.Alpha = 0.5f;
        Assert.False(_window.Widget?.Stale ?? false);
        Assert.False(_window.Child("tile")!.Widget!.Stale);
        App.Step();
        Assert.Equal(before, Corners.ToArray());
        Assert.Equal(mesh, _window.Panel.Sheets[0].Mesh);
    }

    [Fact]
    public void A_parents_alpha_and_position_apply_to_the_widgets_below()
    {
        var frame = Tile(0);
        var icon = Tile(0);
        icon.Owner.SetParent(frame.Owner);
        App.Step();
        frame.Alpha = 0.5f;
        frame.Owner.Position = new(100, 0, 0);
        App.Step();
        Assert.Equal(0x80ffffffu, Corners[4].Color);
        Assert.Equal(90, Corners[4].Position.X);
        icon.Destroy();
        App.Step();
        Assert.Equal(4, Corners.Length);
    }

    [Fact]
    public void A_frame_in_which_nothing_changes_allocates_nothing()
    {
        for (int i = 0; i < 50; i++)
        {
            Tile(i);
            var label = new SceneObject("label", _window).Add<Label>();
            label.Text = "等级 12";
        }
        for (int i = 0; i < 100; i++)
            App.Step();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 10; i++)
            App.Step();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
