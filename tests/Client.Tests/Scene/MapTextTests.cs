using Willowgate.ContentBuilder.Maps;

namespace Willowgate.Tests;

public sealed class MapTextTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("willowgate").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void What_is_tall_blocks_its_cells_and_hides_those_behind_it()
    {
        var plan = Plan("H blocked earth house 2x1 2x2", "......", "..~...", "..HH..", "......");
        string[] codes = [.. Enumerable.Range(0, 4).Select(z => string.Concat(Enumerable.Range(0, 6).Select(x => plan.Code(x, z))))];
        Assert.Equal(["001100", "002100", "002200", "000000"], codes);
        Assert.Equal(("house", 2.5f, 2f, 0), Assert.Single(plan.Things));
    }

    [Theory]
    [InlineData("(5): 'H' in column 4 begins a thing of 2 × 1 cells", "......", ".HH.H.")]   // half a house
    [InlineData("(4): '?' in column 1 is not in the legend", ".?....", "......")]
    [InlineData("(5): 5 cells, the first row has 6", "......", ".....")]
    public void A_slip_of_the_pen_is_named_with_its_line(string message, params string[] rows) =>
        Assert.Contains(message, Assert.Throws<FormatException>(() => Plan("H blocked earth house 2x1 2x2", rows)).Message);

    [Fact]
    public void The_game_reads_the_cells_that_were_written()
    {
        var plan = Plan("H blocked earth house 2x1 2x2", "......", "..~...", "..HH..");
        var grid = MapGridFile.Read(MapGridFile.Write(6, 3, plan.Code));
        Assert.Equal((6, 3), (grid.Width, grid.Height));
        for (int z = 0; z < 3; z++)
            for (int x = 0; x < 6; x++)
                Assert.Equal(plan.Code(x, z), grid.Code(x, z));
    }

    [Theory]
    [InlineData("""{"w":3,"h":2,"ygridnum":2,"data":[0,2,1,0,0,2]}""", "010 202")]
    [InlineData("""{"data":[0,2,9,1,0,9,0,2],"ygridnum":3,"h":2,"w":3}""", "010 202")]   // columns longer than the map
    [InlineData("""{"w":3,"h":2,"ygridnum":2,"data":[0,2,1,0,0]}""", null)]
    [InlineData("""{"w":0,"h":2,"ygridnum":2,"data":[]}""", null)]
    [InlineData("""{"w":100000,"h":100000,"ygridnum":100000,"data":[0]}""", null)]
    [InlineData("""{"w":1,"h":1,"ygridnum":1}""", null)]
    [InlineData("<html>", null)]
    public void A_damaged_file_is_no_map(string file, string? codes)
    {
        byte[] bytes = System.Text.Encoding.ASCII.GetBytes(file);
        if (codes is null)
            Assert.Throws<InvalidDataException>(() => MapGridFile.Read(bytes));
        else
            Assert.Equal(codes,
                string.Join(' ', Enumerable.Range(0, 2).Select(z => string.Concat(Enumerable.Range(0, 3).Select(x => MapGridFile.Read(bytes).Code(x, z))))));
    }

    MapPlan Plan(string sign, params string[] rows)
    {
        string legend = Path.Combine(_folder, "legend.txt"), map = Path.Combine(_folder, "some.map");
        File.WriteAllLines(legend, [". free meadow", "~ blocked water", sign]);
        File.WriteAllLines(map, ["resource 7", "land meadow", "", .. rows]);
        return new(new(map), new(legend), _ => 1);
    }
}
