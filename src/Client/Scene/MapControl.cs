namespace Willowgate;

public enum MapLoadState { None, Star, Enter, Dowload, End }

/// The ground that the hero walks on, as cells.
public sealed class MapControl : Component
{
    const string Failed = "地图资源下载失败,是否重新下载";
    const int Agree = 70001, Refuse = 70002;

    /// How far from the hero a cell should lie that is looked for by chance, and how often one is looked for.
    const int Near = 6, Tries = 10;

    static readonly Dictionary<string, Texture> s_minimaps = [];
    static MapControl? s_instance;

    MapFiles? _files;

    public static MapControl Instance => s_instance.Live() ?? new SceneObject(nameof(MapControl)).Add<MapControl>();

    public MapLoadState curMapLoadState { get; private set; }
    public int GetWidth => Finder?.Grid.Width ?? 0;
    public int GetHeight => Finder?.Grid.Height ?? 0;

    /// Null until the cells are there.
    internal PathFinder? Finder { get; private set; }

    internal MapFiles? Source => _files;

    protected override void OnCreated() => s_instance = this;
    protected override void OnDestroyed() => _files?.Drop();

    /// Fetches the cells of a map; the player may try again as often as he likes. False: he gave up, or is elsewhere by now.
    public async Task<bool> Enter(int resource)
    {
        _files?.Drop();
        var files = _files = new MapFiles(resource);
        Finder = null;
        curMapLoadState = MapLoadState.Star;
        var finder = await files.Cells();
        while (finder is null)
        {
            if (files.IsDropped || !await IStage.Current.Ask(Failed, Helpers.Language(Refuse), Helpers.Language(Agree)) || files.IsDropped)
                return false;
            finder = await files.Cells();
        }
        if (files.IsDropped)
            return false;
        Use(finder.Grid, finder);
        ShowMinimap(files);
        return true;
    }

    /// Stands on this grid from now on.
    public void Use(MapGrid grid) => Use(grid, new(grid));

    void Use(MapGrid grid, PathFinder finder)
    {
        Finder = finder;
        curMapLoadState = MapLoadState.End;
        Logging.Text($"当前地图宽: {grid.Width} 当前地图高: {grid.Height} 当前格子x: {Define.MapGridX} 当前格子z: {Define.MapGridZ}");
        OnUpdate();
    }

    public bool IsWalkOrRun(int x, int z) => Finder?.Grid.IsFree(x, z) ?? false;

    /// Somebody there is hidden behind something tall and drawn translucent.
    public bool IsLucency(int x, int z) => Finder?.Grid.IsSeeThrough(x, z) ?? false;

    public void SetObstacle(int x, int z, bool blocked) => Finder?.Grid.SetObstacle(x, z, blocked);

    /// A free cell by chance, if possible not near the hero.
    public Cell GetRangeNum()
    {
        if (Finder?.Grid is not { } grid)
            return default;
        var hero = IHeroUnit.Current.Unit?.m_info.m_pos;
        var cell = Any(grid);
        for (int tries = 0; tries < Tries && hero is { } at && Math.Abs(at.X - cell.X) < Near && Math.Abs(at.Z - cell.Z) < Near; tries++)
            cell = Any(grid);
        return cell;
    }

    /// The picture of the whole map, once it has come.
    public Texture? GetMinMap() => _files is { } files ? s_minimaps.GetValueOrDefault(files.Name) : null;

    /// Has all draw the map anew who show it.
    public void OnUpdate()
    {
        if (curMapLoadState == MapLoadState.End)
            UIEventManager.instance.OnEvent(UIEventEnum.MapDrawn, GetWidth, GetHeight, _files?.Name ?? "");
    }

    async void ShowMinimap(MapFiles files)
    {
        if (files.IsRenewed)
            s_minimaps.Remove(files.Name);
        if (!s_minimaps.ContainsKey(files.Name) && await files.Minimap() is { } picture)
            s_minimaps.TryAdd(files.Name, picture);
        if (!files.IsDropped)
            SceneEventManager.instance.OnEvent(SceneEventEnum.showMiniMap);
    }

    static Cell Any(MapGrid grid)
    {
        int count = grid.Width * grid.Height;
        // On a map without a free cell the last one stands.
        for (int tries = 0; ; tries++)
        {
            int at = Maths.Random(0, count);
            var cell = new Cell(at % grid.Width, at / grid.Width);
            if (grid.IsFree(cell.X, cell.Z) || tries > count)
                return cell;
        }
    }
}
