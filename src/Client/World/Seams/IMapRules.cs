namespace Willowgate;

/// <summary>What the world needs to know of the map. The lists of what a map forbids are in `Helpers`.</summary>
public interface IMapRules
{
    static IMapRules Current { get; set; } = new PlainMap();

    Map_Type Type { get; }

    /// <summary>Whether something painted into the ground stands in front of that cell.</summary>
    bool IsCovered(int x, int z) => false;
}

/// <summary>The default while there is no map.</summary>
public sealed class PlainMap : IMapRules
{
    public Map_Type Type { get; set; }
}
