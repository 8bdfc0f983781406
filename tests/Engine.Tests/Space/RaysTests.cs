namespace Engine.Tests.Spaces;

public sealed class RaysTests : Headless
{
    static readonly Ray s_forward = new(new(0, 0, -10), Vector3.UnitZ);

    static SceneObject Put(string name, float z, Action<SceneObject> add, int layer = 0)
    {
        var made = new SceneObject(name) { Position = new(0, 0, z), Layer = layer };
        add(made);
        return made;
    }

    [Fact]
    public void A_ray_hits_shapes_near_to_far_on_the_requested_layers()
    {
        var post = Put("post", 5, o => { o.Scale = new(2); o.Add<Capsule>(); }, layer: 8);
        var box = Put("box", 1, o => { o.Angles = new(0, 45, 0); o.Add<Box>().Size = Vector3.One; });
        Put("aside", 0, o => o.Add<Box>().Centre = new(3, 0, 0)).Get<Box>()!.Size = Vector3.One;
        Put("off", -5, o => { o.Add<Box>().Size = Vector3.One; o.Get<Box>()!.Enabled = false; });

        var hits = new List<Hit>();
        Rays.All(s_forward, 100, -1, hits);
        Assert.Equal([box, post], hits.Select(hit => hit.Object));
        Assert.Equal(11 - MathF.Sqrt(0.5f), hits[0].Distance, 4);
        Assert.Equal(14, hits[1].Distance, 4);

        Assert.True(Rays.First(s_forward, 100, 1 << 8, out var hit));
        Assert.True(Maths.Same(new Vector3(0, 0, 4), hit.Point));
        Assert.False(Rays.First(s_forward, 13.9f, 1 << 8, out _));
    }

    [Theory]
    [InlineData(0, 0.9f, true)]      // at its side
    [InlineData(0.4f, 0.9f, true)]   // within the round end
    [InlineData(0.4f, 1.1f, false)]  // beside the round end, though within the box around it
    [InlineData(0, 1.6f, false)]
    public void The_ends_of_a_capsule_are_round(float x, float y, bool meets)
    {
        Put("post", 0, o => { var post = o.Add<Capsule>(); (post.Radius, post.Height) = (0.5f, 2.4f); });
        Assert.Equal(meets, Rays.First(new(new(x, y, -10), Vector3.UnitZ), 100, -1, out _));
    }

    sealed class Gate : Component, ITrigger
    {
        public readonly List<string> Told = [];

        public void OnTrigger(Collider other, bool inside) => Told.Add($"{other.Owner.Name} {(inside ? "in" : "out")}");
    }

    [Fact]
    public void A_trigger_reports_each_entry_and_exit_once()
    {
        var gate = Put("gate", 0, o => { o.Add<Box>().Size = Vector3.One; o.Add<Gate>(); });
        gate.Get<Box>()!.IsTrigger = true;
        var (walker, ghost) = (Put("walker", 5, o => o.Add<Capsule>()), Put("ghost", 0, o => o.Add<Capsule>()));
        Steps(0.1);
        walker.Position = default;
        Steps(0.1);
        walker.Position = new(0, 0, 5);
        ghost.Destroy();
        Steps(0.1);
        Assert.Equal(["ghost in", "walker in", "ghost out", "walker out"],
            gate.Get<Gate>()!.Told.OrderBy(told => told.EndsWith("out", StringComparison.Ordinal)).ThenBy(told => told));
    }

    [Fact]
    public void What_the_follow_camera_shows_lies_where_players_expect_it()
    {
        var eye = new SceneObject("eye") { Tag = "MainCamera", Angles = new(-35, 180, 180) };
        var camera = eye.Add<Camera>();
        camera.Orthographic = true;
        camera.Size = 3.75f;
        camera.Near = -100;
        camera.Far = 100;

        Vector3 middle = camera.WorldToScreen(default), right = camera.WorldToScreen(new(1, 0, 0)),
            below = camera.WorldToScreen(new(0, 0, 1)), above = camera.WorldToScreen(Space.Raise(default, 1));
        Assert.True(Vector3.Distance(new(960, 540, 0), middle) < 0.01f);
        Assert.Equal((1104, 540), (Maths.Round(right.X), Maths.Round(right.Y)));
        Assert.Equal((960, 540 - 83), (Maths.Round(below.X), Maths.Round(below.Y)));
        Assert.Equal((960, 540 + 118), (Maths.Round(above.X), Maths.Round(above.Y)));

        Assert.True(Rays.Ground(camera.Ray(new(right.X, below.Y)), out var point));
        Assert.True(Vector3.Distance(new(1, 0, 1), point) < 1e-3f);
    }
}
