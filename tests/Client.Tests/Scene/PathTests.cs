namespace Willowgate.Tests.Scene;

public sealed class PathTests
{
    [Theory]
    [InlineData("......;......;......;......;......;......", "0,0", "5,3", "5,3 4,3 3,3 2,2 1,1 0,0")]
    [InlineData("...#...;...#...;...#...;...#...;.......", "0,1", "6,1", "6,1 5,2 4,3 3,4 2,3 1,2 0,1")]
    [InlineData(".......;.......;.#####.;.......;.......", "3,0", "3,4", "3,4 4,4 5,3 6,2 5,1 4,1 3,0")]
    [InlineData(".......;.......;.#####.;.......;.......", "3,4", "3,0", "3,0 2,0 1,1 0,2 1,3 2,3 3,4")]
    [InlineData(".#.;#..;...", "0,0", "2,1", "2,1 1,1 0,0")]       // between two blocked corners
    [InlineData("...;.#.;...", "0,0", "1,1", "")]                   // onto a blocked cell
    [InlineData("...;...;...", "0,0", "9,9", "")]                   // off the map
    [InlineData("...;...;...", "1,1", "1,1", "")]                   // nowhere
    public void Finds_the_expected_path(string rows, string from, string to, string path)
    {
        List<Cell> route = [new(7, 7)];
        bool found = new PathFinder(MapGrid.Of(rows.Split(';'))).Find(CellOf(from), CellOf(to), route);
        Assert.Equal(path, string.Join(' ', route.Select(cell => $"{cell.X},{cell.Z}")));
        Assert.Equal(path != "", found);
    }

    [Fact]
    public void Finds_a_path_exactly_where_a_flood_fill_reaches()
    {
        var random = new Random(7);
        for (int map = 0; map < 3000; map++)
        {
            int width = random.Next(1, 90), height = random.Next(1, 40), share = random.Next(5, 60);
            byte[] codes = new byte[width * height];
            for (int i = 0; i < codes.Length; i++)
                codes[i] = random.Next(100) < share ? MapGrid.Blocked : MapGrid.Free;
            var grid = new MapGrid(width, height, codes);
            var finder = new PathFinder(grid);
            for (int search = 0; search < 10; search++)
            {
                Cell from = Any(), to = Any();
                CheckPath(grid, finder, from, to);
                // Gates close and open.
                for (int gate = 0; gate < 5; gate++)
                {
                    var cell = Any();
                    grid.SetObstacle(cell.X, cell.Z, random.Next(2) == 0);
                }
            }

            Cell Any() => new(random.Next(width), random.Next(height));
        }
    }

    [Fact]
    public void A_gate_that_opens_again_hides_as_before()
    {
        var grid = MapGrid.Of("~");
        foreach (bool isClosed in (bool[])[true, true, false, false])
            grid.SetObstacle(0, 0, isClosed);
        Assert.True(grid.IsSeeThrough(0, 0));
    }

    static void CheckPath(MapGrid grid, PathFinder finder, Cell from, Cell to)
    {
        List<Cell> route = [];
        Assert.Equal(from != to && Flood(grid, from).Contains(to), finder.Find(from, to, route));
        if (route.Count == 0)
            return;
        Assert.Equal((to, from), (route[0], route[^1]));
        for (int i = 1; i < route.Count; i++)
        {
            Assert.True(grid.IsFree(route[i - 1].X, route[i - 1].Z));
            Assert.Equal(1, Math.Max(Math.Abs(route[i].X - route[i - 1].X), Math.Abs(route[i].Z - route[i - 1].Z)));
        }
    }

    static HashSet<Cell> Flood(MapGrid grid, Cell from)
    {
        HashSet<Cell> reached = [from];
        var waiting = new Queue<Cell>([from]);
        while (waiting.TryDequeue(out var at))
            for (int z = at.Z - 1; z <= at.Z + 1; z++)
                for (int x = at.X - 1; x <= at.X + 1; x++)
                    if (grid.IsFree(x, z) && reached.Add(new(x, z)))
                        waiting.Enqueue(new(x, z));
        return reached;
    }

    static Cell CellOf(string text) => new(int.Parse(text.Split(',')[0]), int.Parse(text.Split(',')[1]));
}
