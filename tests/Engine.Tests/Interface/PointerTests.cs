namespace Engine.Tests.Interface;

public sealed class PointerTests : Stage
{
    [Theory]
    [InlineData(0, false, "Hover+ Press+ Select+ Press- Click ")]
    [InlineData(9, true, "Hover+ Press+ Select+ Press- Click ")]                              // a small movement still clicks
    [InlineData(20, false, "Hover+ Press+ Select+ DragStart Drag DragEnd Press- Click ")]     // nothing handles the drag
    [InlineData(20, true, "Hover+ Press+ Select+ DragStart Drag DragEnd Press- ")]
    [InlineData(80, true, "Hover+ Press+ Select+ DragStart Drag DragOut DragEnd Press- Hover- ")]
    public void A_press_becomes_a_click_or_a_drag(float way, bool takes, string heard)
    {
        var ear = Tile("a", Root, 0, 0).Add<PointerRecorder>();
        ear.TakesDrags = takes;
        Press(0, 0);
        Move(way / 2, 0);
        Move(way, 0);
        Release();
        App.Step();
        Assert.Equal(heard, ear.Heard);
        Assert.Equal(way < 10 ? 0 : way, ear.Way.X);
    }

    [Theory]
    [InlineData(20, 20, true)]
    [InlineData(80, 80, false)]
    [InlineData(80, 20, false)]         // it has come back
    public void What_is_carried_away_is_not_clicked_but_a_slip_is(float farthest, float end, bool clicks)
    {
        var ear = Tile("a", Root, 0, 0).Add<PointerRecorder>();
        ear.TakesDrags = ear.ClicksAfterSlip = true;
        Press(0, 0);
        Move(farthest, 0);
        Move(end, 0);
        Release();
        Assert.Equal(clicks, ear.Heard.Contains("Click", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("hidden")]
    [InlineData("parent hidden")]
    [InlineData("box off")]
    [InlineData("destroyed")]
    [InlineData("destroyed now")]
    public void A_pressed_object_always_gets_the_release(string end)
    {
        var tile = Tile("a", new SceneObject("window", Root), 0, 0);
        var ear = tile.Add<PointerRecorder>();
        ear.TakesDrags = true;
        Press(0, 0);
        Move(30, 0);
        switch (end)
        {
            case "hidden": tile.Active = false; break;
            case "parent hidden": tile.Parent!.Active = false; break;
            case "box off": tile.Get<Box>()!.Enabled = false; break;
            case "destroyed": tile.Destroy(); break;
            case "destroyed now": tile.DestroyNow(); break;
        }
        Release();
        Assert.Contains("DragEnd Press- ", ear.Heard, StringComparison.Ordinal);
        Assert.DoesNotContain("Click", ear.Heard, StringComparison.Ordinal);
        Assert.Equal(ear.Heard.Split("Press+").Length, ear.Heard.Split("Press-").Length);
    }

    [Fact]
    public void An_object_that_hides_itself_when_pressed_gets_the_release_after_the_press()
    {
        var tile = Tile("a", Root, 0, 0);
        var ear = tile.Add<PointerRecorder>();
        ear.Then = e => { if (e is { Kind: PointerKind.Press, On: true }) tile.Active = false; };
        var late = tile.Add<PointerRecorder>();
        Press(0, 0);
        Release();
        Assert.Contains("Press+ Press- ", ear.Heard, StringComparison.Ordinal);
        Assert.Contains("Press+ Press- ", late.Heard, StringComparison.Ordinal);
    }

    [Fact]
    public void Only_the_topmost_box_is_hit()
    {
        var low = Tile("low", Root, 0, 0, depth: 1);
        var high = Tile("high", Root, 20, 0, depth: 2);
        var window = new SceneObject("window", Root);
        window.Add<PanelGroup>().Order = 1;
        window.Add<Panel>();
        var shade = Tile("shade", window, 300, 0);
        var under = Tile("under", Root, 300, 0, depth: 9);
        App.Step();

        Assert.Equal(high, Fake.PointOn(high) is { } p ? Ui.Top(p) : null);
        Assert.Equal(low, Ui.Top(At(-45, 0)));
        Assert.Null(Fake.PointOn(under));
        var hits = new List<Box>();
        Ui.Hits(At(300, 0), -1, hits);
        Assert.Equal([shade, under], hits.Select(box => box.Owner));
        shade.Get<Box>()!.Enabled = false;
        Assert.NotNull(Fake.PointOn(under));
    }

    [Fact]
    public void A_widget_on_a_row_is_hit_before_the_row()
    {
        var row = new SceneObject("row", Root);
        var box = row.Add<Box>();
        Tile("back", row, 0, 0, 400, 60, depth: 1).Get<Box>()!.DestroyNow();
        var inner = Tile("inner", row, 150, 0, 50, 50, depth: 2);
        Tile("frame", row, 0, 0, 400, 60, depth: 5).Get<Box>()!.DestroyNow();
        box.FitBelow = true;
        Assert.Equal(inner, Ui.Top(At(150, 0)));
        Assert.Equal(row, Ui.Top(At(0, 0)));
    }

    [Fact]
    public void Clipped_content_cannot_be_hit()
    {
        var list = new SceneObject("list", Root);
        var panel = list.Add<Panel>();
        (panel.Clip, panel.ClipRect) = (Clip.Cut, new(0, 0, 200, 100));
        var tile = Tile("a", list, 0, 40, 200, 100);
        App.Step();
        Assert.Equal(tile, Ui.Top(At(0, 45)));
        Assert.Null(Ui.Top(At(0, 55)));
    }

    [Fact]
    public void The_top_layer_is_hit_before_all_windows_and_can_take_input_exclusively()
    {
        var window = new SceneObject("window", Root);
        window.Add<PanelGroup>().Order = 5;
        window.Add<Panel>();
        var covers = Tile("covers", window, 0, 0);
        var other = Tile("other", window, 300, 0);
        var lifted = Tile("lifted", Root, 0, 0);
        App.Step();
        Assert.Equal(covers, Ui.Top(At(0, 0)));
        lifted.SetLayer(11);
        App.Step();
        Assert.Equal(lifted, Ui.Top(At(0, 0)));
        Ui.OnlyTop = true;
        Assert.Null(Ui.Top(At(300, 0)));
        Ui.OnlyTop = false;
        Assert.Equal(other, Ui.Top(At(300, 0)));
    }

    [Fact]
    public void Two_touches_are_tracked_separately()
    {
        var a = Tile("a", Root, -200, 0).Add<PointerRecorder>();
        var b = Tile("b", Root, 200, 0).Add<PointerRecorder>();
        a.TakesDrags = b.TakesDrags = true;
        Fake.Finger(3, At(-200, 0));
        App.Step();
        Fake.Finger(5, At(200, 0));
        Fake.Finger(3, At(-180, 0));
        App.Step();
        Fake.Finger(3, null);
        App.Step();
        Fake.Finger(5, null);
        App.Step();
        Assert.Equal("Press+ Select+ DragStart Drag Select- DragEnd Press- ",
            a.Heard.Replace("Select- DragStart Drag", "DragStart Drag Select-", StringComparison.Ordinal));
        Assert.Equal("Press+ Select+ Press- Click ", b.Heard);
    }

    /// <summary>The window has a button above that of the main screen.</summary>
    [Theory]
    [InlineData("by itself", 0, 0.8, "")]
    [InlineData("by itself", 0, 1.1, "below")]
    [InlineData("by itself", 200, 0.1, "aside")]
    [InlineData("before a notice", 0, 0.1, "")]
    [InlineData("by a key", 0, 0.1, "below")]
    [InlineData("under another", 0, 0.1, "next")]
    public void A_press_for_a_window_that_has_just_closed_by_itself_hits_nothing(string closes, float x, double after, string clicked)
    {
        string heard = "";
        foreach (var (name, place) in ((string, float)[])[("below", 0), ("aside", 200)])
            Tile(name, Root, place, 0).Add<Button>().Clicked.Add(() => heard += name);
        var window = new SceneObject("window", Root);
        window.Add<PanelGroup>().Order = 1;
        window.Add<Panel>();
        Tile("frame", window, 0, 0, width: 600);
        Tile("mask", window, 0, 0, depth: -1, width: Screen.Width, height: Screen.Height).Add<Button>();
        Tile("close", window, 0, 0, depth: 1).Add<Button>();
        var notice = new SceneObject("notice", Root);
        notice.Add<PanelGroup>();
        notice.Add<Panel>();
        App.Step(2);

        if (closes == "by a key")
            Fake.Key(Key.Escape);
        App.Step();
        window.Active = false;
        if (closes == "before a notice")
        {
            App.Step();
            notice.Active = false;
        }
        if (closes == "under another")
        {
            var next = Tile("next", Root, 0, 0);
            next.Add<PanelGroup>().Order = 2;
            next.Add<Panel>();
            next.Add<Button>().Clicked.Add(() => heard += next.Name);
        }
        App.Step(after);
        Press(x, 0);
        Release();
        if (clicked.Length == 0)
        {
            // A double press, which ends after the guarded second.
            App.Step(0.35);
            Press(x, 0);
            Release();
        }
        Assert.Equal(clicked, heard);

        // Whoever goes on pressing means what he sees.
        for (int i = 0; i < 4; i++)
        {
            App.Step(0.35);
            Press(x, 0);
            Release();
        }
        Assert.NotEmpty(heard);
    }

    /// <summary>The window closes so many seconds after the click on its button. It covers another one, which it may have hidden.</summary>
    [Theory]
    [InlineData(true, 0, 0.6, 0, "")]
    [InlineData(true, 0, 0.6, 40, "below")]
    [InlineData(true, 0, 1.1, 0, "below")]
    [InlineData(true, 0.8, 0.1, 0, "")]
    [InlineData(false, 0, 0.6, 0, "below")]
    [InlineData(true, 0, 0.6, 0, "next", true)]
    [InlineData(false, 0, 0.6, 0, "", false, true)]
    [InlineData(false, 0, 0.6, 0, "below", false, true, true)]
    [InlineData(true, 0, 0.6, 0, "below", false, true, true)]
    public void A_second_click_on_a_button_that_has_closed_its_window_does_not_hit_what_that_had_hidden(
        bool hides, double closes, double after, float x, string clicked, bool opensNext = false, bool isExit = false,
        bool isExitBelow = false)
    {
        string heard = "";
        SceneObject Window(string name, int order)
        {
            var window = Tile(name, Root, 0, 0);
            window.Add<PanelGroup>().Order = order;
            window.Add<Panel>();
            window.Add<Button>().Clicked.Add(() => heard += name);
            return window;
        }
        var below = Window("below", 0);
        below.Get<Button>()!.IsExit = isExitBelow;
        App.Step();
        below.Active = !hides;
        var window = Window("", 1);
        window.Get<Button>()!.IsExit = isExit;
        Press(0, 0);
        Release();
        App.Step(closes);
        window.Active = false;
        below.Active = true;
        if (opensNext)
            Window("next", 2);
        App.Step(after);
        Press(x, 0);
        Release();
        Assert.Equal(clicked, heard);
    }

    /// <summary>`change` happens between the two clicks of a double click.</summary>
    [Theory]
    [InlineData("nothing", "row row")]
    [InlineData("sent", "row row")]
    [InlineData("sent just now", "row")]
    [InlineData("other subject", "row")]
    [InlineData("other subject above", "row")]
    [InlineData("equal subject", "row row")]
    [InlineData("other caption", "row")]
    [InlineData("covered", "row")]
    [InlineData("gone", "row")]
    [InlineData("moved on", "row below")]
    public void The_second_half_of_a_double_click_acts_on_what_was_clicked_or_on_nothing(string change, string clicked)
    {
        var list = new SceneObject("list", Root) { Subject = "list" };
        List<string> heard = [];
        SceneObject Row(string name, int depth)
        {
            var row = Tile(name, list, 0, 0, depth: depth);
            row.Add<Button>().Caption = new SceneObject("caption", row).Add<Label>();
            row.Get<Button>()!.Caption!.Text = "take";
            row.Get<Button>()!.Clicked.Add(() => heard.Add(name));
            return row;
        }
        Row("below", 0);
        var row = Row("row", 1);
        row.Subject = 7;
        if (change.StartsWith("sent", StringComparison.Ordinal))
            row.Get<Button>()!.Clicked.Add(() => Ui.RefuseRepeat());
        void ClickThere()
        {
            Press(0, 0);
            Release();
        }

        ClickThere();
        App.Step(change == "sent just now" ? 0.3 : 0.4);
        switch (change)
        {
            case "other subject": row.Subject = 8; break;
            case "other subject above": list.Subject = "other list"; break;
            case "equal subject": row.Subject = 7; break;
            case "other caption": row.Get<Button>()!.Caption!.Text = "give back"; break;
            case "covered": Tile("card", Root, 0, 0, depth: 5).Add<Button>().Clicked.Add(() => heard.Add("card")); break;
            case "gone": row.Active = false; break;
            case "moved on":
                row.Active = false;
                App.Step(Ui.DoubleClickSeconds);
                break;
        }
        ClickThere();
        Assert.Equal(clicked, string.Join(' ', heard));

        // The next press works at once.
        App.Step(Ui.DoubleClickSeconds);
        int before = heard.Count;
        ClickThere();
        Assert.Equal(before + 1, heard.Count);
    }

    [Theory]
    [InlineData(1, 2, "same", false)]
    [InlineData("old", "new", "same", true)]
    [InlineData("old", "new", "other", false)]
    public void A_click_is_dropped_when_the_pressed_row_shows_another_entry_at_the_release(object before, object after, string text, bool clicks)
    {
        var row = new SceneObject("row", Root) { Subject = before };
        var label = new SceneObject("name", row).Add<Label>();
        label.Text = "same";
        var ear = Tile("take", row, 0, 0).Add<PointerRecorder>();
        Press(0, 0);
        (row.Subject, label.Text) = (after, text);
        Release();
        Assert.Equal(clicks, ear.Heard.Contains("Click", StringComparison.Ordinal));
    }

    [Fact]
    public void A_listener_exposes_pointer_events_as_signals()
    {
        var tile = Tile("a", Root, 0, 0);
        var heard = new List<string>();
        Ui.Listen(tile).Click.Add(o => heard.Add("click " + o.Name));
        Ui.Listen(tile).Press.Add((o, on) => heard.Add("press " + on));
        Click(tile);
        Assert.Equal(["press True", "press False", "click a"], heard);
    }

    [Fact]
    public void Moving_the_mouse_over_a_full_screen_allocates_nothing()
    {
        for (int i = 0; i < 400; i++)
        {
            var tile = Tile("tile", Root, i % 20 * 90 - 850, i / 20 * 50 - 450, 80, 40);
            tile.Add<Button>().Target = tile.Get<Image>();
            Ui.Listen(tile).Hover.Add(static () => { });
        }
        void Sweep(int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                Fake.Move(At(i * 37 % 1800 - 900, i * 23 % 900 - 450));
                App.Step();
            }
        }
        Sweep(200);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Sweep(200);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
