namespace Willowgate.Tests.UI;

public sealed class ListTests : WindowWorld
{
    const int Entries = 10000, Pitch = 72, Height = 600;

    /// <summary>Flung from end to end and back, no frame shows a gap.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_long_list_never_shows_an_empty_row(bool filledWhileHidden)
    {
        var view = new SceneObject("view", UIRootInstrance.instance[UIAnchorEnum.Center]);
        var panel = view.Add<Panel>();
        (panel.Clip, panel.ClipRect) = (Clip.Cut, new(0, 0, 500, Height));
        var scroll = view.Add<ScrollView>();
        var cells = new SceneObject("cells", view) { Position = new(0, Height / 2 - Pitch / 2, 0) };
        var row = new SceneObject("row", cells).Add<Sprite>();
        (row.Width, row.Height) = (500, Pitch);
        var list = view.Add<InfiniteScroll>();
        (list.Item, list.ItemHight) = (row.Owner, Pitch);

        view.Active = !filledWhileHidden;
        list.InitCellData(Entries, (cell, index) => cell.Tag = $"{index}");
        view.Active = true;
        App.Step();

        var random = new Random(3);
        for (int fling = 0; fling < 60; fling++)
        {
            if (fling % 2 == 0)
                scroll.ScrollTo(0, (float)random.NextDouble());
            else
                scroll.Wheel(random.Next(-90, 90));
            for (int frame = 0; frame < 8; frame++)
            {
                App.Step();
                AssertFilled(scroll, cells);
            }
        }
        scroll.ScrollTo(0, 1);
        App.Step();
        AssertFilled(scroll, cells);
        Assert.InRange(scroll.Offset.Y, Entries * Pitch - Height - 1, Entries * Pitch - Height + 1);
        Assert.InRange(cells.ChildCount, 1, Height / Pitch + 5);
    }

    static void AssertFilled(ScrollView scroll, SceneObject cells)
    {
        var shown = new HashSet<int>();
        for (int i = 0; i < cells.ChildCount; i++)
        {
            int index = int.Parse(cells.Child(i).Tag);
            Assert.Equal(-index * Pitch, cells.Child(i).Position.Y);
            shown.Add(index);
        }
        int first = (int)(scroll.Offset.Y / Pitch), last = Math.Min((int)((scroll.Offset.Y + Height - 1) / Pitch), Entries - 1);
        for (int index = Math.Max(first, 0); index <= last; index++)
            Assert.Contains(index, shown);
    }

    sealed class Cell : Component;

    sealed class CellList : UINodeList<Cell>
    {
        public IEnumerable<Vector3> Places => m_createNode.Select(cell => cell.Owner.Position);
    }

    [Fact]
    public void Cells_are_laid_out_in_rows_and_surplus_ones_are_reused()
    {
        var holder = new SceneObject("list");
        var list = holder.Add<CellList>();
        list.m_node = new SceneObject("cell", holder).Add<Cell>();
        list.m_row = 3;
        list.m_width = 120;
        list.m_height = 80;

        list.CreateNode1(7, null);
        Assert.Equal([new(120, 0, 0), new(240, 0, 0), new(0, -80, 0), new(120, -80, 0), new(240, -80, 0), new(0, -160, 0)], list.Places);
        list.CreateNode1(2, null);
        list.CreateNode1(0, null);
        Assert.False(list.m_node.Owner.Active);
        list.CreateNode1(5, null);
        Assert.Equal((4, 7), (list.Places.Count(), holder.ChildCount));
    }
}
