namespace Willowgate;

public enum MapLoadState { None, Star, Enter, Dowload, End }

/// <summary>The cell grid of the current map.</summary>
public sealed class MapControl : Component
{
    const string DownloadFailedText = "地图资源下载失败,是否重新下载";
    const int OkText = 70001, CancelText = 70002;

    /// <summary>For `GetRangeNum`: the wanted distance from the hero, and how often to try for it.</summary>
    const int MinRandomDistance = 6, MaxRandomTries = 10;

    static readonly Dictionary<string, Texture> s_minimaps = [];
    static MapControl? s_instance;

    MapFiles? _files;

    public static MapControl Instance => s_instance.Live() ?? new SceneObject(nameof(MapControl)).Add<MapControl>();

    public MapLoadState curMapLoadState { get; private set; }
    public int GetWidth => Finder?.Grid.Width ?? 0;
    public int GetHeight => Finder?.Grid.Height ?? 0;

    public bool ContainsX(int x) => x >= 0 && x < GetWidth;
    public bool ContainsY(int y) => y >= 0 && y < GetHeight;

    /// <summary>Null until the grid is loaded.</summary>
    internal PathFinder? Finder { get; private set; }

    internal MapFiles? Source => _files;

    protected override void OnCreated() => s_instance = this;
    protected override void OnDestroyed() => _files?.Cancel();

    /// <summary>Loads a map's grid; the player may retry a failed download. False when the player
    /// declines or the load was cancelled.</summary>
    public async Task<bool> Enter(int resource)
    {
        _files?.Cancel();
        var files = _files = new MapFiles(resource);
        Finder = null;
        curMapLoadState = MapLoadState.Star;
        var finder = await files.Cells();
        while (finder is null)
        {
            if (files.IsCancelled || !await IStage.Current.Ask(DownloadFailedText, Helpers.Language(CancelText), Helpers.Language(OkText))
                || files.IsCancelled)
                return false;
            finder = await files.Cells();
        }
        if (files.IsCancelled)
            return false;
        Use(finder.Grid, finder);
        ShowMinimap(files);
        return true;
    }

    /// <summary>Makes this the current grid.</summary>
    public void Use(MapGrid grid) => Use(grid, new(grid));

    void Use(MapGrid grid, PathFinder finder)
    {
        Finder = finder;
        curMapLoadState = MapLoadState.End;
        Logging.Text($"当前地图宽: {grid.Width} 当前地图高: {grid.Height} 当前格子x: {Define.MapGridX} 当前格子z: {Define.MapGridZ}");
        OnUpdate();
    }

    public bool IsWalkOrRun(int x, int z) => Finder?.Grid.IsFree(x, z) ?? false;

    /// <summary>Where the hero stops for someone on that cell: at his side, so that neither covers the other.</summary>
    public Cell CellBeside(Cell other)
    {
        foreach (var cell in (ReadOnlySpan<Cell>)[new(other.X + 2, other.Z), new(other.X - 2, other.Z), new(other.X, other.Z + 2)])
            if (IsWalkOrRun(cell.X, cell.Z))
                return cell;
        return other;
    }

    /// <summary>A unit on this cell is behind something tall and is drawn translucent.</summary>
    public bool IsLucency(int x, int z) => Finder?.Grid.IsSeeThrough(x, z) ?? false;

    public void SetObstacle(int x, int z, bool blocked) => Finder?.Grid.SetObstacle(x, z, blocked);

    /// <summary>A random free cell, if possible not near the hero.</summary>
    public Cell GetRangeNum()
    {
        if (Finder?.Grid is not { } grid)
            return default;
        var hero = IHeroUnit.Current.Unit?.m_info.m_pos;
        var cell = RandomFreeCell(grid);
        for (int tries = 0; tries < MaxRandomTries && hero is { } at && Math.Abs(at.X - cell.X) < MinRandomDistance
            && Math.Abs(at.Z - cell.Z) < MinRandomDistance; tries++)
            cell = RandomFreeCell(grid);
        return cell;
    }

    /// <summary>The minimap picture; null until it is loaded.</summary>
    public Texture? GetMinMap() => _files is { } files ? s_minimaps.GetValueOrDefault(files.Name) : null;

    /// <summary>Tells the map displays to redraw.</summary>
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
        if (!files.IsCancelled)
            SceneEventManager.instance.OnEvent(SceneEventEnum.showMiniMap);
    }

    static Cell RandomFreeCell(MapGrid grid)
    {
        int count = grid.Width * grid.Height;
        // On a map without a free cell the last try is returned.
        for (int tries = 0; ; tries++)
        {
            int at = Maths.Random(0, count);
            var cell = new Cell(at % grid.Width, at / grid.Width);
            if (grid.IsFree(cell.X, cell.Z) || tries > count)
                return cell;
        }
    }
}
