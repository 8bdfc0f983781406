namespace Engine.Tests.Interface;

public sealed class ArrangementTests : Stage
{
    static Vector2[] Places(SceneObject o) =>
        [.. Enumerable.Range(0, o.ChildCount).Select(o.Child).Where(child => child.Active).Select(child => new Vector2(child.Position.X, child.Position.Y))];

    [Theory]
    [InlineData(Flow.Right, 2, "0,0 100,0 0,-50 100,-50")]
    [InlineData(Flow.Down, 2, "0,0 0,-50 100,0 100,-50")]
    [InlineData(Flow.Right, 0, "0,0 100,0 200,0 300,0")]
    public void A_grid_places_what_is_active_line_by_line(Flow flow, int limit, string places)
    {
        var holder = new SceneObject("grid", Root);
        var grid = holder.Add<Grid>();
        grid.CellWidth = 100;
        grid.CellHeight = 50;
        grid.Flow = flow;
        grid.Limit = limit;
        for (int i = 0; i < 6; i++)
            new SceneObject("cell", holder) { Position = new(9, 9, 0) };
        holder.Child(1).Active = false;
        holder.Child(3).Destroy();
        App.Step();
        Assert.Equal(places, string.Join(' ', Places(holder).Select(p => $"{p.X},{p.Y}")));
        holder.Child(1).Active = true;
        App.Step();
        Assert.Equal(9, holder.Child(1).Position.X);
        grid.Enabled = false;
        grid.Layout();
        Assert.Equal(9, holder.Child(1).Position.X);
    }

    [Theory]
    [InlineData(2, 0, Flow.Right, 1, "0,0")]
    [InlineData(4, 0, Flow.Right, 0.5f, "-50,0")]
    [InlineData(4, 0, Flow.Right, 0.5f, "-150,0", true)]
    [InlineData(4, 0, Flow.Down, 0.5f, "0,50")]
    // Four in each of the two lines.
    [InlineData(7, 2, Flow.Right, 0.5f, "-50,0")]
    public void A_line_that_is_too_long_is_drawn_smaller_in_its_place(int cells, int limit, Flow flow, float scale, string first,
        bool isCentred = false)
    {
        var holder = new SceneObject("grid", Root);
        var grid = holder.Add<Grid>();
        (grid.Limit, grid.Lines, grid.Flow, grid.Room, grid.IsCentred) = (limit, 2, flow, 200, isCentred);
        for (int i = 0; i < cells; i++)
            new SceneObject("cell", holder);
        App.Step();
        var place = holder.Child(0).Position;
        Assert.Equal((scale, first), (holder.Scale.X, $"{place.X},{place.Y}"));
    }

    [Fact]
    public void A_table_is_as_wide_as_its_contents_and_waits_for_those_inside()
    {
        var holder = new SceneObject("table", Root);
        var table = holder.Add<Table>();
        (table.Columns, table.Padding) = (2, new(5, 0));
        Tile("a", holder, 0, 0, 40, 20);
        Tile("b", holder, 0, 0, 60, 30);
        var inner = new SceneObject("inner", holder);
        inner.Add<Grid>().CellWidth = 50;
        Tile("c", inner, 0, 0, 50, 50);
        Tile("d", inner, 0, 0, 50, 50);
        Tile("e", holder, 0, 0, 60, 30);
        App.Step();
        // Columns of 110 and 70, rows of 30 and 50; each cell's upper left corner is at the cell's position.
        Assert.Equal([new(25, -10), new(145, -15), new(30, -55), new(145, -45)], Places(holder));
    }
}
