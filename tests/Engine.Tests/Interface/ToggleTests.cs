namespace Engine.Tests.Interface;

public sealed class ToggleTests : Stage
{
    readonly List<string> _heard = [];

    Toggle Make(string name, SceneObject window, int group, float x)
    {
        var toggle = Tile(name, window, x, 0).Add<Toggle>();
        toggle.Group = group;
        toggle.Changed.Add((o, on) => _heard.Add($"{o.Name} {on}"));
        toggle.Clicked.Add((o, on) => _heard.Add($"click {o.Name}"));
        return toggle;
    }

    SceneObject Window(int order)
    {
        var window = new SceneObject("window", Root);
        window.Add<PanelGroup>().Order = order;
        window.Add<Panel>();
        return window;
    }

    [Fact]
    public void One_toggle_of_a_group_is_on_and_both_change_before_any_signal()
    {
        var (window, other) = (Window(1), Window(2));
        var a = Make("a", window, 1, -200);
        var b = Make("b", window, 1, 0);
        var alone = Make("alone", other, 1, 400);
        alone.Value = a.Value = true;
        a.Changed.Add((_, _) => Assert.True(b.Value));
        _heard.Clear();
        Click(b.Owner);
        Assert.Equal(["a False", "b True", "click b"], _heard);
        Assert.True(alone.Value);
    }

    [Fact]
    public void A_click_leaves_the_chosen_one_on_unless_it_may_clear()
    {
        var a = Make("a", Root, 1, 0);
        Click(a.Owner);
        Click(a.Owner);
        Assert.True(a.Value);
        a.CanClear = true;
        Click(a.Owner);
        Assert.False(a.Value);
        a.Value = true;
        a.Value = false;
        Assert.Equal(["a True", "click a", "click a", "a False", "click a", "a True", "a False"], _heard);
    }

    [Fact]
    public void The_words_beside_a_tick_box_switch_it_also_when_they_were_written_later()
    {
        Platform.Glyphs = new PlainGlyphs();
        var tick = Make("tick", Root, 0, 0);
        tick.Owner.Get<Box>()!.FitBelow = true;
        var caption = new SceneObject("caption", tick.Owner) { Position = new(60, 0, 0) }.Add<Label>();
        (caption.Pivot, caption.Size) = (Pivot.Left, 20);
        App.Step();
        Assert.Null(Ui.Top(At(100, 0)));
        caption.Text = "show names";
        App.Step();
        foreach (float x in (float[])[0, 70, 150])
        {
            Press(x, 0);
            Release();
        }
        Assert.Equal(["tick True", "click tick", "tick False", "click tick", "tick True", "click tick"], _heard);
        Assert.Null(Ui.Top(At(170, 0)));
    }

    [Fact]
    public void The_mark_shows_the_value_and_quiet_changes_raise_no_signal()
    {
        var a = Make("a", Root, 0, 0);
        var mark = new SceneObject("mark", a.Owner).Add<Image>();
        a.Mark = mark;
        Assert.Equal(0, mark.Alpha);
        a.SetQuietly(true);
        Assert.Equal(1, mark.Alpha);
        Assert.Empty(_heard);
    }
}
