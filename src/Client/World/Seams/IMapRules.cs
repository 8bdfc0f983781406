namespace Willowgate;

/// What the world needs to know of the map. The lists of what a map forbids are in `Helpers`.
public interface IMapRules
{
    static IMapRules Current { get; set; } = new PlainMap();

    Map_Type Type { get; }

    /// Whether something painted into the ground stands in front of that cell.
    bool IsCovered(int x, int z) => false;
}

/// The default while there is no map.
public sealed class PlainMap : IMapRules
{
    public Map_Type Type { get; set; }
}
