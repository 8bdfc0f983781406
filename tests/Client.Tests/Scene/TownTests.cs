using Willowgate.ContentBuilder.Maps;
using Willowgate.PracticeServer;

namespace Willowgate.Tests.Scene;

/// <summary>The town's named spots, as a player meets the people who stand on them.</summary>
public sealed class TownTests
{
    static readonly IReadOnlyDictionary<string, Cell> s_spots = new MapSpots(Path.Combine(Repository.Folder, "content")).Of("town");

    [Fact]
    public void Every_spot_is_within_twenty_seconds_on_foot_from_the_court()
    {
        // A walking hero makes 2 units a second; straight steps alone, each counted as a row's depth, overestimate the way.
        const int MostSteps = (int)(20 * 2 / .558);
        var grid = MapGridFile.Read(File.ReadAllBytes(Path.Combine(FileHost.Content, "Maps2D", "MapObstruct", "1001.bytes")));
        HashSet<Cell> reached = [s_spots["court"]];
        List<Cell> front = [.. reached];
        for (int step = 0; step < MostSteps; step++)
            front = [.. front.SelectMany(Neighbours).Where(cell => grid.IsFree(cell.X, cell.Z) && reached.Add(cell))];
        Assert.All(s_spots, spot => Assert.Contains(spot.Value, reached));

        static Cell[] Neighbours(Cell cell) => [new(cell.X - 1, cell.Z), new(cell.X + 1, cell.Z), new(cell.X, cell.Z - 1), new(cell.X, cell.Z + 1)];
    }

    /// <summary>A name with a title is at most three cells wide and two high.</summary>
    [Fact]
    public void No_two_name_signs_overlap() => Assert.Empty(
        from one in s_spots
        from other in s_spots
        where one.Key != other.Key && Math.Abs(one.Value.X - other.Value.X) <= 3 && Math.Abs(one.Value.Z - other.Value.Z) <= 2
        select $"{one.Key} and {other.Key}");
}
