using Willowgate.ContentBuilder.Art.Props;
using Willowgate.ContentBuilder.Maps;

namespace Willowgate.Tests.Scene;

public sealed class MapTextTests : IDisposable
{
    static readonly string s_content = Path.Combine(Repository.Folder, "content");
    static readonly PropLibrary s_props = new(Path.Combine(s_content, "art", "props"), Path.Combine(s_content, "art", "tokens.txt"), scale: 100);
    static readonly string[] s_lawn = [.. Enumerable.Repeat(new string('.', 24), 24)];

    readonly string _folder = Directory.CreateTempSubdirectory("willowgate").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData("prop house 12,16", 12, 16, MapGrid.Blocked)]           // inside
    [InlineData("prop house 12,16", 12, 11, MapGrid.SeeThrough)]        // on the roof
    [InlineData("prop house 12,16", 12, 19, MapGrid.Free)]              // before the door
    [InlineData("prop house 12,16", 12, 5, MapGrid.Free)]
    [InlineData("prop house 12,16 0 1.6", 12, 5, MapGrid.SeeThrough)]   // a larger one hides more
    [InlineData("prop hall 12,16", 16, 16, MapGrid.Blocked)]
    [InlineData("prop hall 12,16 90", 16, 16, MapGrid.Free)]            // turned
    [InlineData("prop hall 12,16 90", 12, 20, MapGrid.Blocked)]
    [InlineData("prop tree 12,16", 12, 16, MapGrid.Blocked)]
    [InlineData("prop tree 12,16", 12, 12, MapGrid.SeeThrough)]         // on the crown
    [InlineData("prop gate 12,16", 12, 16, MapGrid.Free)]               // between the pillars
    [InlineData("prop bridge 12,16", 12, 16, MapGrid.Free)]
    [InlineData("prop bush 12,16", 12, 14, MapGrid.Free)]
    public void Blocked_and_hidden_cells_follow_from_the_shape_of_a_prop(string line, int x, int z, byte code) =>
        Assert.Equal(code, Grid([line, .. s_lawn]).Code(x, z));

    [Fact]
    public void A_slanted_fence_has_no_gaps() => Assert.False(Grid(["walkable 23,23", "line fence -1,19 21,-1", .. s_lawn]).AreJoined(new(0, 0), new(23, 23)));

    [Theory]
    [InlineData(2, 20, false, null)]
    [InlineData(12, 16, true, "NPC: cell 12,16 is blocked")]
    [InlineData(30, 2, false, "NPC: cell 30,2 is blocked")]
    [InlineData(12, 12, false, "NPC: cell 12,12 is hidden behind something tall")]
    [InlineData(12, 12, true, null)]
    [InlineData(23, 23, false, "NPC: cell 23,23 cannot be reached from 0,0")]
    public void The_builder_refuses_a_position_that_is_blocked_hidden_or_cut_off(int x, int z, bool isDoor, string? fault)
    {
        var grid = Grid(["walkable 22,22", "prop tree 12,16", "line fence 20,24 20,20 24,20", .. s_lawn]);
        Assert.Equal(fault, MapCheck.Faults(grid, [new(0, 0), new(22, 22)], [new("NPC", new(x, z), isDoor)]).SingleOrDefault());
    }

    [Theory]
    [InlineData("(3): '?' in column 1 is not in the legend", ".?....", "......")]
    [InlineData("(4): 5 cells, the first row has 6", "......", ".....")]
    [InlineData("(3): no prop is called 'castle'", "prop castle 1,1", "......")]
    [InlineData("(3): '1.5' is no whole number", "resource 1.5", "......")]
    [InlineData("some.map: 'like some' leads back to some", "like some", "......")]
    public void A_mistake_is_reported_with_its_line(string message, params string[] lines) =>
        Assert.Contains(message, Assert.Throws<FormatException>(() => Grid(lines)).Message);

    [Fact]
    public void Two_maps_with_one_number_are_reported()
    {
        File.WriteAllLines(Path.Combine(_folder, "town.map"), ["resource 7", "..."]);
        File.Copy(Path.Combine(_folder, "town.map"), Path.Combine(_folder, "village.map"));
        string message = Assert.Throws<FormatException>(() => MapText.All(_folder)).Message;
        Assert.Contains("town.map and ", message);
        Assert.EndsWith("village.map", message);
    }

    [Fact]
    public void Table_cells_can_name_a_spot()
    {
        File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(_folder, "maps", "spots")).FullName, "town.txt"), "# who\nmayor  53,46\n");
        Assert.Equal(["1001,53,46\t53\t46", "@town.major @0@"],
            new MapSpots(_folder).Resolve(["1001,@town.mayor\t@town.mayor.x\t@town.mayor.z", "@town.major @0@"]));
    }

    [Theory]
    [InlineData("""{"w":3,"h":2,"ygridnum":2,"data":[0,2,1,0,0,2]}""", "010 202")]
    [InlineData("""{"data":[0,2,9,1,0,9,0,2],"ygridnum":3,"h":2,"w":3}""", "010 202")]   // columns longer than the map
    [InlineData("""{"w":3,"h":2,"ygridnum":2,"data":[0,2,1,0,0]}""", null)]
    [InlineData("""{"w":0,"h":2,"ygridnum":2,"data":[]}""", null)]
    [InlineData("""{"w":100000,"h":100000,"ygridnum":100000,"data":[0]}""", null)]
    [InlineData("""{"w":1,"h":1,"ygridnum":1}""", null)]
    [InlineData("<html>", null)]
    public void A_damaged_map_file_is_rejected(string file, string? codes)
    {
        byte[] bytes = System.Text.Encoding.ASCII.GetBytes(file);
        if (codes is null)
            Assert.Throws<InvalidDataException>(() => MapGridFile.Read(bytes));
        else
            Assert.Equal(codes,
                string.Join(' ', Enumerable.Range(0, 2).Select(z => string.Concat(Enumerable.Range(0, 3).Select(x => MapGridFile.Read(bytes).Code(x, z))))));
    }

    // The cells as the game reads them.
    MapGrid Grid(string[] lines)
    {
        string map = Path.Combine(_folder, "some.map");
        File.WriteAllLines(map, ["resource 7", "walkable 0,0", .. lines]);
        var text = new MapText(map);
        var plan = new MapPlan(text, new(Path.Combine(s_content, "maps", "legend.txt")), s_props, _folder, new() { m_mapBaseGridX = 48, m_mapBaseGridZ = 32 });
        return MapGridFile.Read(MapGridFile.Write(text.Width, text.Height, plan.Code));
    }
}
