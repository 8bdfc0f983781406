namespace Willowgate.Tests.ForScripts;

public sealed class AttachableTests : ClientTest
{
    static void Run(double seconds, double rate = 100)
    {
        for (int frame = 0; frame < Math.Round(seconds * rate); frame++)
            App.Step(1 / rate);
    }

    [Fact]
    public void A_box_moved_through_another_raises_enter_stay_and_exit()
    {
        SceneObject wall = new("wall"), mover = new("mover") { Position = new(5, 0, 0) };
        PhysicHelper.SetCollider(wall, true);
        PhysicHelper.SetCollider(mover, true);
        List<HookCollisionType> heard = [];
        long[] ids = [.. Enum.GetValues<HookCollisionType>().Select(type => HookHelper.AddCollisionHook(wall, type, (_, _) => heard.Add(type)))];
        foreach (float x in (float[])[0.5f, 5])
        {
            mover.Position = new(x, 0, 0);
            Run(0.1);
        }
        Assert.Equal([1, 2, 3, 4, 5, 6], ids);
        Assert.Equal([HookCollisionType.CollisionBegin, HookCollisionType.CollisionStay, HookCollisionType.CollisionEnd], heard.Distinct());
        Assert.Same(wall.GetHookExt(), wall.Add<ViviriBehaviour>().hook);
    }

    [Fact]
    public void A_box_is_watched_at_the_size_that_it_has_now()
    {
        SceneObject wall = new("wall"), other = new("other") { Position = new(5, 0, 0) };
        PhysicHelper.SetCollider(wall, true);
        PhysicHelper.SetCollider(other, true);
        int contacts = 0;
        HookHelper.AddCollisionHook(wall, HookCollisionType.CollisionBegin, (_, _) => contacts++);
        // A copy has no hooks.
        wall.Clone().Position = new(50, 0, 0);
        Run(0.1);
        Assert.Equal(0, contacts);
        wall.Get<Box>()!.Size = new(12);
        Run(0.1);
        Assert.Equal(1, contacts);
    }

    [Fact]
    public void Helpers_keep_values_boxes_and_hooks_with_their_object()
    {
        var thing = new SceneObject("a").GetChildSafe("b/c");
        var behaviour = thing.Add<ViviriBehaviour>();
        behaviour.GetDataExt().Set("count", 3);
        Assert.Equal((3, null), (DataHelper.Get<int>(thing, "count"), behaviour.data.Get<string>("other")));
        Assert.Throws<InvalidCastException>(() => behaviour.data.Get<string>("count"));
        behaviour.WhereTrace();
        Assert.EndsWith("a/b/c", Lines[^1]);

        PhysicHelper.SetCollider(thing, true);
        PhysicHelper.SetCollider(thing, true);
        PhysicHelper.SetCollider(thing, false);
        Assert.Null(thing.Get<Box>());

        List<HookType> heard = [];
        HookHelper.AddHook(thing, HookType.Disabled, () => throw new InvalidOperationException("a broken hook"));
        AllowErrors("a broken hook");
        foreach (var type in Enum.GetValues<HookType>())
            HookHelper.AddHook(thing, type, () => heard.Add(type));
        Run(0.02);
        thing.Active = false;
        thing.Active = true;
        thing.DestroyNow();
        Assert.Equal([HookType.Started, HookType.Disabled, HookType.Enabled, HookType.Disabled, HookType.Destroyed], heard);
    }

    [Fact]
    public void An_idle_figure_poses_at_the_first_check_after_its_gap_and_returns()
    {
        var figure = Assets.Load<Template>("people/warrior_man_1")!.Clone(null);
        var animator = figure.Below<Animator>()!;
        IdleHelper.SetPose(figure, 5, 5, "idle", "gesture1");
        Run(4.9, 20);
        Assert.Equal("idle", animator.State);
        Assert.True(App.RunUntil(() => animator.State == "gesture1", 1.9));
        Assert.True(App.RunUntil(() => animator.State == "idle", 4.5));
    }

    [Fact]
    public void Turning_tools_turn_and_a_second_start_does_not_double_the_speed()
    {
        Tool_Rotate once = new SceneObject("once").Add<Tool_Rotate>(), twice = new SceneObject("twice").Add<Tool_Rotate>();
        once.angle = twice.angle = new(0, 2, 0);
        twice.start_animation();
        var centre = new SceneObject("centre") { Position = new(4, 3, 0) };
        var looker = new SceneObject("looker").Add<Tool_LookAt>();
        looker.lookAtObject = centre;
        looker.start_animation();
        var orbit = new SceneObject("orbit").Add<Tool_RotateAround>();
        (orbit.lookAtObject, orbit.angle) = (centre, 200);
        var billboard = new SceneObject("billboard").Add<Tool_Billboard>();
        billboard.cameraToLookAt = centre.Add<Camera>();
        Run(1);

        Assert.Equal(0.6f, billboard.Owner.Forward.Y, 0.001f);
        Assert.InRange(once.Owner.Angles.Y, 30, 44);
        Assert.Equal(once.Owner.Angles.Y, twice.Owner.Angles.Y, 2.1f);
        Assert.Equal(1, looker.Owner.Forward.X, 0.001f);
        Assert.Equal(5, Vector3.Distance(orbit.Owner.Position, centre.Position), 0.001f);
        Assert.InRange(orbit.Owner.Position.Length(), 1, 4);
    }

    [Fact]
    public void The_typewriter_shows_a_letter_every_seventy_milliseconds_and_tags_whole()
    {
        List<string> shown = [];
        bool isDone = false;
        var writer = TypewriterHelper.AddTypewriter(new("text"), shown.Add)!;
        writer.StartWrite("柳[ff0000]叶[-]刀", 0, () => isDone = true);
        Run(0.18);
        Assert.Equal(["柳", "柳[ff0000]叶[-]", "柳[ff0000]叶[-]刀"], shown);
        Assert.False(isDone);
        Run(0.05);
        Assert.True(isDone);

        writer.StartWrite("青柳镇", 0, () => isDone = false);
        writer.WriteFinish();
        Run(1);
        Assert.Equal(("青柳镇", true), (shown[^1], isDone));
    }

    [Fact]
    public void Curves_mirror_each_other_and_a_flight_takes_half_a_second()
    {
        App.Step(0.1);
        Vector3 Point(HelperCurve.OffsetDir side, float bulge) => new Bezier(default, new(0, 0, 4), 2, HelperCurve.AXIS.Y, new(0.5f, bulge), side).UpdatePos();
        Assert.Equal(0, Point(HelperCurve.OffsetDir.Left, 0).X);
        Assert.NotEqual(0, Point(HelperCurve.OffsetDir.Left, 0.5f).X);
        Assert.Equal(-Point(HelperCurve.OffsetDir.Left, 0.5f).X, Point(HelperCurve.OffsetDir.Right, 0.5f).X);

        var flier = new SceneObject("flier").Add<HelperCurve>();
        Run(0.45);
        Assert.True(flier.IsAlive);
        Run(0.15);
        Assert.False(flier.IsAlive);
    }

    [Fact]
    public void Floating_does_not_depend_on_the_frame_rate()
    {
        Assert.Equal(HeightAfterThreeSeconds(30), HeightAfterThreeSeconds(144), 0.01f);

        static float HeightAfterThreeSeconds(int rate)
        {
            Maths.Seed(1);
            var floating = new SceneObject("floating").Add<Tool_Floating>();
            App.Step(0);
            Run(3, rate);
            return floating.Owner.Position.Y;
        }
    }
}
