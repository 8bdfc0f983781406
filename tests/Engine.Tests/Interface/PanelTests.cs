namespace Engine.Tests.Interface;

public sealed class PanelTests : Headless
{
    readonly SceneObject _root = new("UI Root");

    public PanelTests() => _root.Add<UiRoot>();

    SceneObject Panel(string name, int depth, SceneObject? parent = null)
    {
        var made = new SceneObject(name, parent ?? _root);
        made.Add<Panel>().Depth = depth;
        return made;
    }

    static Sprite Widget(string name, SceneObject parent, int depth = 0, int layer = 0)
    {
        var sprite = new SceneObject(name, parent) { Layer = layer }.Add<Sprite>();
        sprite.Depth = depth;
        return sprite;
    }

    /// <summary>Names of all widgets, the lowest first.</summary>
    static string Order() => string.Join(' ', Panels.Sheets.SelectMany(sheet => sheet.Widgets).Select(widget => widget.Owner.Name));

    [Fact]
    public void Depth_orders_widgets_and_panels_and_the_tree_decides_between_equals()
    {
        SceneObject back = Panel("back", 0), front = Panel("front", 1), twin = Panel("twin", 0);
        Widget("f", front);
        Widget("b2", back, depth: 1);
        var first = Widget("b1", back);
        Widget("b1b", new SceneObject("holder", back));
        Widget("t", twin, depth: -5);
        Assert.Equal("b1 b1b b2 t f", Order());

        first.Owner.SiblingIndex = 5;
        Assert.Equal("b1b b1 b2 t f", Order());
        back.SiblingIndex = 5;
        Assert.Equal("t b1b b1 b2 f", Order());
    }

    [Fact]
    public void A_row_made_at_the_top_and_then_put_into_a_list_belongs_to_its_panel()
    {
        var list = Panel("list", 0);
        var row = Widget("row", null!);
        App.Step();
        row.Owner.SetParent(list);
        App.Step();
        Assert.Null(row.Owner.Get<Panel>());
        Assert.Equal("row", Order());
    }

    [Fact]
    public void A_rebuilt_panel_still_shows_all_its_widgets()
    {
        var window = Panel("window", 0);
        new SceneObject("first", window).Add<Plain>();
        App.Step();
        new SceneObject("second", window).Add<Plain>();
        App.Step();
        var canvas = window.Get<Panel>()!.Sheets[0].Canvas;
        Assert.Equal((2, 0, 2), (canvas.Quads, canvas.FirstOf(0), canvas.EndOf(0)));
    }

    [Fact]
    public void A_group_lies_as_a_whole_below_or_above_another()
    {
        SceneObject bag = Panel("bag", 0), shop = Panel("shop", 0);
        Widget("bag", bag);
        Widget("bagTip", Panel("tip", 9, bag));
        Widget("shop", shop);
        Widget("hud", Panel("hud", 50));
        bag.Add<PanelGroup>().Order = 1;
        var group = shop.Add<PanelGroup>();
        group.Order = 2;
        Assert.Equal("hud bag bagTip shop", Order());
        group.Order = 1;
        bag.Get<PanelGroup>()!.Order = 2;
        Assert.Equal("hud shop bag bagTip", Order());
    }

    [Fact]
    public void The_top_layer_lies_above_all_groups_by_panel_depth_alone()
    {
        SceneObject window = Panel("window", 2), mask = Panel("mask", 1);
        window.Add<PanelGroup>().Order = 3;
        mask.Add<PanelGroup>().Order = 7;
        var lifted = Widget("lifted", window);
        Widget("stays", window);
        Widget("mask", mask, layer: Panels.TopLayer);
        Widget("above", Panel("other", 60));
        Assert.Equal("above lifted stays mask", Order());
        lifted.Owner.SetLayer(Panels.TopLayer);
        Assert.Equal("above stays mask lifted", Order());
    }

    [Fact]
    public void Widgets_change_panel_when_one_is_added_or_removed()
    {
        SceneObject outer = Panel("outer", 0), inner = new("inner", outer);
        Widget("deep", inner, depth: -1);
        Widget("outer", outer);
        Assert.Equal("deep outer", Order());
        var panel = inner.Add<Panel>();
        panel.Depth = 1;
        Assert.Equal("outer deep", Order());
        panel.Destroy();
        Assert.Equal("deep outer", Order());
        inner.SetParent(Panel("last", 5));
        Assert.Equal("outer deep", Order());
        inner.Destroy();
        Assert.Equal("outer", Order());
    }

    [Fact]
    public void Without_any_panel_the_top_of_the_tree_becomes_one()
    {
        Widget("alone", new SceneObject("holder", _root));
        Assert.NotNull(_root.Get<Panel>());
        Assert.Equal("alone", Order());
    }

    [Fact]
    public void Clipping_applies_from_all_enclosing_panels_within_the_group()
    {
        var outer = Panel("outer", 0).Get<Panel>()!;
        (outer.Clip, outer.ClipRect) = (Clip.Cut, new(0, 0, 200, 100));
        var inner = Panel("inner", 0, outer.Owner).Get<Panel>()!;
        inner.Owner.Position = new(50, 0, 0);
        (inner.Clip, inner.ClipRect) = (Clip.Cut, new(0, 0, 200, 40));
        Assert.True(inner.CutRect(out var cut));
        Assert.Equal(new Rect(960 - 50, 540 - 20, 150, 40), cut);

        // Scrolled content: the panel goes one way, its rectangle the other, and the clip area stays where it is.
        inner.Owner.Position += new Vector3(0, 70, 0);
        inner.ClipOffset -= new Vector2(0, 70);
        inner.CutRect(out cut);
        Assert.Equal(new Rect(960 - 50, 540 - 20, 150, 40), cut);

        inner.Owner.Add<PanelGroup>();
        inner.CutRect(out cut);
        Assert.Equal(new Rect(960 - 50, 540 - 20, 200, 40), cut);
    }

    [Fact]
    public void Alpha_applies_to_all_descendants_across_panels()
    {
        var window = Panel("window", 0);
        var frame = Widget("frame", window);
        frame.Alpha = 0.5f;
        var list = Panel("list", 1, frame.Owner).Get<Panel>()!;
        list.Alpha = 0.5f;
        window.Get<Panel>()!.Alpha = 0.5f;
        Assert.Equal(0.125f, list.WholeAlpha);
        window.Get<Panel>()!.PlaceOf(Widget("child", frame.Owner).Owner, out float alpha);
        Assert.Equal(0.5f, alpha);
    }
}
