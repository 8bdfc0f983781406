namespace Engine.Tests.Drawing;

/// <summary>What the world's cameras draw, and that unseen objects cost nothing.</summary>
public sealed class WorldTests : Headless
{
    readonly SceneObject _eye = new("eye") { Tag = "MainCamera", Angles = new(-35, 180, 180) };

    public WorldTests()
    {
        var camera = _eye.Add<Camera>();
        camera.Orthographic = true;
        camera.Size = 4;
        camera.Near = -100;
        camera.Far = 100;
    }

    static SilentRenderer Renderer => (SilentRenderer)Platform.Renderer;

    /// <summary>Draw calls of the next frame.</summary>
    static int Calls()
    {
        int before = Renderer.Calls;
        App.Step();
        return Renderer.Calls - before;
    }

    static MeshRenderer Tile(Vector3 at, Material material)
    {
        var tile = new SceneObject("tile") { Position = at }.Add<MeshRenderer>();
        (tile.Mesh, tile.Shared) = (Mesh.Quad, [material]);
        return tile;
    }

    [Fact]
    public void Objects_out_of_view_are_culled_and_notified()
    {
        var heard = new List<bool>();
        var tile = Tile(new(3, 0, 0), new(MaterialKind.Plain));
        tile.InViewChanged.Add((_, seen) => heard.Add(seen));
        Assert.Equal(1, Calls());

        tile.Owner.Position = new(300, 0, 0);
        Assert.Equal(0, Calls());
        _eye.Position = new(300, 0, 0);
        Assert.Equal(1, Calls());
        _eye.Get<Camera>()!.Mask = ~1;
        Assert.Equal(0, Calls());
        Assert.Equal([true, false, true, false], heard);
    }

    sealed class LateBuilder : Component
    {
        public Action? Build { get; set; }

        protected override void OnFrame()
        {
            if (Build is null)
                return;
            Thread.Sleep(20);
            Build();
            Build = null;
        }
    }

    [Fact]
    public void A_page_is_not_shown_over_the_world_without_its_lists_and_pictures()
    {
        Tile(default, new(MaterialKind.Plain));
        var root = new SceneObject("UI Root");
        root.Add<UiRoot>();
        new SceneObject("Camera", root).Add<Camera>();
        var window = new SceneObject("window", root);
        window.Add<Panel>();
        new SceneObject("back", window).Add<Image>().Texture = new(4, 4);
        Clock.Reset(byHand: false);
        Steps(0.2);
        Assert.False(Screen.IsHeld);

        window.Add<LateBuilder>().Build = () =>
        {
            var list = new SceneObject("list", window);
            list.Add<Panel>();
            new SceneObject("row", list).Add<Image>().Texture = new(4, 4);
        };
        App.Step();
        Assert.True(Screen.IsHeld);
        Steps(0.1);
        Assert.False(Screen.IsHeld);

        // Pictures that take more than one frame: the world waits for them only behind a page that covers it.
        foreach (bool isCovered in new[] { false, true })
        {
            Screen.IsWorldCovered = isCovered;
            for (int i = 0; i < 2; i++)
                new SceneObject("picture", window).Add<Image>().Texture = new(2048, 2048);
            App.Step();
            Assert.Equal(isCovered, Screen.IsHeld);
            Steps(0.1);
            Assert.False(Screen.IsHeld);
        }
    }

    [Theory]
    [InlineData(false, 0.01, 150, true)]
    [InlineData(false, 0.01, 250, false)]
    [InlineData(false, 0.5, 10, true)]
    [InlineData(false, 0.5, 40, false)]
    [InlineData(true, 0.01, 900, true)]
    [InlineData(true, 0.01, 1100, false)]
    public void An_incomplete_page_is_held_back_for_two_seconds_and_longer_on_a_slow_machine_or_if_it_is_the_first(
        bool isFirst, double frame, int frames, bool isHeld)
    {
        Clock.Reset(byHand: false);
        Screen.Hold(isIncomplete: isFirst, isShownSoFar: false);
        for (int i = 0; i < frames; i++)
        {
            Clock.Advance(frame);
            Screen.Hold(isIncomplete: true, isShownSoFar: false);
        }
        Assert.Equal(isHeld, Screen.IsHeld);
    }

    [Fact]
    public void Signs_with_the_same_textures_are_one_draw_call()
    {
        var picture = new Texture(4, 4);
        for (int i = 0; i < 50; i++)
        {
            var sign = new SceneObject("sign") { Position = new(i * 0.1f, 0, 0), Scale = new(0.01f) };
            sign.Add<Panel>();
            new SceneObject("icon", sign).Add<Image>().Texture = picture;
        }
        App.Step();
        Assert.Equal(1, Calls());
    }

    [Fact]
    public void A_window_shows_the_portrait_mesh_and_the_world_the_usual_one()
    {
        var mesh = Triangles(2);
        mesh.Portrait = Triangles(3);
        var window = new SceneObject("window");
        window.Add<UiRoot>();
        Assert.Equal((6, 9), (Drawn(new("world")), Drawn(window)));

        static Mesh Triangles(int count) =>
            new([default, Vector3.UnitX, Vector3.UnitY], null, null, [.. Enumerable.Range(0, count * 3).Select(index => index % 3)]);

        int Drawn(SceneObject parent)
        {
            var figure = new SceneObject("figure", parent).Add<MeshRenderer>();
            (figure.Mesh, figure.Shared) = (mesh, [new(MaterialKind.Lit)]);
            Visuals.Settle();
            var calls = new DrawList();
            figure.Draw(calls, 0, new(_eye.Get<Camera>()!, 1));
            return calls[0].Count;
        }
    }

    [Fact]
    public void Particles_are_alive_until_emission_has_stopped_and_all_have_expired()
    {
        var puff = new SceneObject("puff").Add<Particles>();
        puff.Burst = 5;
        puff.Rate = 0;
        puff.Loop = false;
        puff.Duration = 0.2f;
        puff.Life = new(0.5f, 0.5f);
        Steps(0.4);
        Assert.Equal((true, false), (puff.Alive, puff.Emitting));
        Assert.Equal(1, Calls());
        Steps(0.2);
        Assert.Equal((false, 0), (puff.Alive, Calls()));

        puff.Loop = true;
        puff.Play();
        Steps(3);
        Assert.True(puff.Alive);
        puff.Stop();
        Steps(0.6);
        Assert.False(puff.Alive);
    }

    [Fact]
    public void Particles_still_expire_after_a_week()
    {
        var fire = new SceneObject("fire").Add<Particles>();
        fire.Rate = 0;
        Steps(0.1);
        fire.Speed = 7 * 86400 * 60;
        App.Step();
        (fire.Speed, fire.Rate) = (1, 10);
        Steps(1);
        Assert.Equal(1, Calls());
        fire.Stop();
        Steps(1.1);
        Assert.False(fire.Alive);
    }
}
