namespace Engine.Tests.Scene;

public sealed class LifecycleTests : Headless
{
    public LifecycleTests() => CallbackRecorder.Heard.Clear();

    static void Heard(string expected)
    {
        Assert.Equal(expected.Split("; ", StringSplitOptions.RemoveEmptyEntries), CallbackRecorder.Heard);
        CallbackRecorder.Heard.Clear();
    }

    static CallbackRecorder Make(string name, SceneObject? parent = null) => new SceneObject(name, parent).Add<CallbackRecorder>();

    [Fact]
    public void A_component_is_created_inside_Add_and_starts_with_the_frame()
    {
        Make("a");
        Heard("a created; a enabled");
        App.Step(0.02);
        Heard("a start; a step; a frame; a late");
    }

    [Fact]
    public void Redraw_requests_of_a_frame_draw_once_and_wait_while_the_component_is_hidden()
    {
        var page = Make("a");
        int draws = 0;
        void Draw() => draws++;
        int DrawsOfNextFrame()
        {
            draws = 0;
            App.Step(0.02);
            return draws;
        }

        page.RedrawLate(Draw);
        page.RedrawLate(Draw);
        Assert.Equal(1, DrawsOfNextFrame());
        Assert.Equal(0, DrawsOfNextFrame());

        page.RedrawLate(Draw);
        page.Owner.Active = false;
        Assert.Equal(0, DrawsOfNextFrame());
        page.RedrawLate(Draw);
        Assert.Equal(0, DrawsOfNextFrame());
        page.Owner.Active = true;
        Assert.Equal(1, DrawsOfNextFrame());

        page.RedrawLate(Draw);
        page.Destroy();
        Assert.Equal(0, DrawsOfNextFrame());
    }

    [Fact]
    public void An_activated_tree_is_fully_created_before_any_part_is_enabled()
    {
        var top = new SceneObject("top") { Active = false };
        Make("a", top);
        Make("b", Make("c", top).Owner);
        var asleep = Make("d", top);
        asleep.Owner.Active = false;
        Heard("");
        top.Active = true;
        Heard("a created; c created; b created; a enabled; c enabled; b enabled");
        top.Active = false;
        Heard("a disabled; c disabled; b disabled");
    }

    [Fact]
    public void An_object_that_hides_itself_in_a_callback_gets_OnEnabled_and_OnDisabled_only()
    {
        var top = new SceneObject("top") { Active = false };
        var a = Make("a", top);
        Make("b", a.Owner);
        a.Does = what => { if (what == "enabled") a.Owner.Active = false; };
        top.Active = true;
        Heard("a created; b created; a enabled; a disabled");
        App.Step(0.02);
        Heard("");
    }

    [Fact]
    public void Components_created_in_OnStart_start_in_the_same_pass()
    {
        var a = Make("a");
        a.Does = what => { if (what == "start") Make("b"); };
        CallbackRecorder.Heard.Clear();
        App.Step(0.001);
        Heard("a start; b created; b enabled; b start; a frame; b frame; a late; b late");
    }

    [Fact]
    public void Destroyed_objects_are_dead_at_once_and_get_OnDestroyed_at_the_end_of_the_frame()
    {
        var top = new SceneObject("top");
        var a = Make("a", top);
        var b = Make("b", a.Owner);
        App.Step(0.001);
        CallbackRecorder.Heard.Clear();
        a.Owner.Destroy();
        Assert.False(b.IsAlive);
        Assert.Null(top.Child("a"));
        Assert.Null(top.Below<CallbackRecorder>());
        Assert.Equal(1, top.ChildCount);
        Assert.Null(b.Live());
        Heard("");
        App.Step(0.02);
        Heard("a disabled; b disabled; a destroyed; b destroyed");
        Assert.Equal(0, top.ChildCount);

        var c = Make("c", top);
        CallbackRecorder.Heard.Clear();
        c.Owner.DestroyNow();
        Heard("c disabled; c destroyed");
        Assert.Equal(0, top.ChildCount);
    }

    [Fact]
    public void A_callback_that_throws_is_logged_and_the_others_still_run()
    {
        Make("a").Does = _ => throw new InvalidOperationException("broken");
        Make("b");
        CallbackRecorder.Heard.Clear();
        App.Step(0.001);
        Heard("a start; b start; a frame; b frame; a late; b late");
        Log.FlushRepeats();
        Assert.Equal(["InvalidOperationException: broken", "InvalidOperationException: broken (2 more)"], Errors);
        Errors.Clear();
    }

    [Fact]
    public void A_clone_refers_to_its_own_parts_and_shares_what_lies_outside()
    {
        var outside = Make("outside");
        var a = Make("a");
        var b = Make("b", a.Owner);
        a.Tag = "first";
        a.Friend = b.Owner;
        a.Others = [b, outside];
        b.Friend = outside.Owner;
        a.Owner.Position = new(1, 2, 3);
        CallbackRecorder.Heard.Clear();

        var copy = a.Owner.Clone();
        Heard("a(Clone) created; b created; a(Clone) enabled; b enabled");
        var own = copy.Get<CallbackRecorder>()!;
        Assert.Equal("first", own.Tag);
        Assert.Same(copy.Child("b"), own.Friend);
        Assert.Equal([copy.Child("b")!.Get<CallbackRecorder>()!, outside], own.Others);
        Assert.Same(outside.Owner, own.Others[0].Friend);
        Assert.Equal(new(1, 2, 3), copy.Position);
        own.Others.Clear();
        Assert.Equal(2, a.Others.Count);
    }

    [Fact]
    public void Paths_find_the_first_object_that_matches_completely()
    {
        var top = new SceneObject("top");
        _ = new SceneObject("x", new SceneObject("a", top));
        var hidden = new SceneObject("a", top) { Active = false };
        var wanted = new SceneObject("y(Clone)", hidden);
        Assert.Same(wanted, top.Child("a/y(Clone)"));
        Assert.Null(SceneObject.Find("top/a/y(Clone)"));
        hidden.Active = true;
        Assert.Same(wanted, SceneObject.Find("top/a/y(Clone)"));
        hidden.SiblingIndex = -5;
        Assert.Same(hidden, top.Child(0));
    }

    [Fact]
    public void A_thousand_components_may_be_added_and_removed_while_they_tick()
    {
        var random = new Random(1);
        var all = Enumerable.Range(0, 1000).Select(i => Make($"{i}")).ToList();
        foreach (var one in all)
            one.Does = what =>
            {
                var other = all[random.Next(all.Count)];
                if (what == "frame")
                    other.Owner.Active = !other.Owner.Active;
            };
        Steps(0.5);
        // Each got enabled and disabled callbacks in turn, and ticked only in between.
        var on = new Dictionary<string, bool>();
        foreach (string[] line in CallbackRecorder.Heard.Select(line => line.Split(' ')))
        {
            if (line[1] is "enabled" or "disabled")
                Assert.NotEqual(line[1] == "enabled", on.GetValueOrDefault(line[0]));
            else if (line[1] is "frame" or "late" or "step")
                Assert.True(on[line[0]]);
            on[line[0]] = line[1] != "disabled" && line[1] != "created";
        }
    }
}
