namespace Willowgate;

public enum MapLoadState { None, Star, Enter, Dowload, End }

/// The ground that the hero walks on, as cells.
public sealed class MapControl : Component
{
    static MapControl? s_instance;
    MapGrid? _grid;

    public static MapControl Instance => s_instance.Live() ?? (s_instance = new SceneObject(nameof(MapControl)).Add<MapControl>());

    public MapLoadState curMapLoadState { get; private set; }
    public int GetWidth => _grid?.Width ?? 0;
    public int GetHeight => _grid?.Height ?? 0;

    protected override void OnCreated() => s_instance = this;

    /// Stands on this grid from now on.
    public void Use(MapGrid grid)
    {
        _grid = grid;
        curMapLoadState = MapLoadState.End;
    }

    public bool IsWalkOrRun(int x, int z) => _grid?.IsFree(x, z) ?? false;

    /// Somebody there is hidden behind something tall and drawn translucent.
    public bool IsLucency(int x, int z) => _grid?.IsSeeThrough(x, z) ?? false;

    public void SetObstacle(int x, int z, bool blocked) => _grid?.SetObstacle(x, z, blocked);

    /// A free cell, if possible not near the hero.
    public Cell GetRangeNum() => default;

    public Texture? GetMinMap() => null;
    public void OnUpdate() { }
}
