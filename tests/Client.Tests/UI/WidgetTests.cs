namespace Willowgate.Tests.UI;

public sealed class WidgetTests : WindowWorld
{
    static SceneObject Centre => UIRootInstrance.instance[UIAnchorEnum.Center]!;

    static Menu OpenMenu(int entries, Action<string> chosen)
    {
        var menu = Assets.Load<Template>("Shared/Menu")!.Clone(Centre).Get<Menu>()!;
        for (int i = 0; i < entries; i++)
            menu.AddItem($"{i}", chosen);
        menu.Show();
        App.Step();
        return menu;
    }

    [Fact]
    public void A_menu_hides_and_renumbers_its_entries_when_one_is_removed()
    {
        string chosen = "";
        var menu = OpenMenu(3, text => chosen = text);
        menu.RemoveItem("0");
        App.Step();
        Assert.Equal("1|2", Read(menu.Owner));
        Assert.True(Fake.Click(Rows.Take(menu.m_entry, 1).Owner));
        Pass(0.1);
        Assert.Equal("2", chosen);
    }

    [Fact]
    public void A_hidden_entry_of_a_menu_is_not_counted_and_stays_hidden()
    {
        var menu = OpenMenu(3, _ => { });
        Rows.At(menu.m_entry.Owner, 0)!.Active = false;
        menu.SelectHover(1);
        Assert.Equal("1|2", Read(menu.Owner));
        Assert.Equal(Rows.At(menu.m_entry.Owner, 2)!.WorldPosition, menu.m_selected!.WorldPosition);
    }

    [Fact]
    public void A_long_menu_scrolls()
    {
        var menu = OpenMenu(10, _ => { });
        var last = Rows.Take(menu.m_entry, 9).Owner;
        Assert.Null(Fake.PointOn(last));
        menu.m_view!.Wheel(-10);
        Pass(2);
        Assert.NotNull(Fake.PointOn(last));
    }

    [Fact]
    public void A_scroller_fills_its_cells_when_the_callback_comes_after_the_count()
    {
        var list = new SceneObject("list", Centre).Add<UIMultiScroller>();
        list.item = new SceneObject("cell", list.Owner);
        List<int> filled = [];
        list.DataCount = 3;
        list.OnItemCreate = (index, _) => filled.Add(index);
        Assert.Equal([0, 1, 2], filled);
    }

    [Fact]
    public void A_scroller_that_gets_more_entries_stays_where_it_is()
    {
        var view = new SceneObject("view", Centre);
        view.Add<Panel>().ClipRect = new(0, 0, 500, 300);
        var scroll = view.Add<ScrollView>();
        var list = new SceneObject("cells", view).Add<UIMultiScroller>();
        (list._movement, list.item) = (Arrangement.Vertical, new("cell", list.Owner));
        list.DataCount = 100;
        scroll.ScrollTo(0, 0.5f);
        var before = scroll.Offset;

        list.DataCount = 101;
        Assert.Equal(before, scroll.Offset);
        list.DataCount = 10;
        Assert.InRange(scroll.Offset.Y, 1, before.Y / 2);
    }

    [Fact]
    public void Dragging_the_spin_control_turns_its_figure()
    {
        var figure = new SceneObject("figure");
        UIRootInstrance.instance.UseMouse(Vector3.Zero, figure);
        App.Step();
        Fake.Press(new(960, 540));
        App.Step();
        Fake.Move(new(860, 540));
        App.Step();
        Assert.InRange(figure.Angles.Y, 40, 60);
    }
}
