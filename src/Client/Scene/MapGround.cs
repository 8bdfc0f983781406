namespace Willowgate;

/// <summary>The painted ground: the tiles that the camera sees and one ring around them, the nearest first.</summary>
public sealed class MapGround : Component
{
    const int MaxParallelLoads = 6;
    const double RetryDelaySeconds = 1.5;

    /// <summary>A map change waits at most this long for the tiles in view; the rest appear when they arrive.</summary>
    const double FirstTilesSeconds = 3;

    /// <summary>Tiles overlap slightly, or the background would show between them.</summary>
    const float Overlap = 0.002f;

    internal const int GroundLayer = 10;

    /// <summary>After a teleport the camera stays on the old position at most this long while the new tiles load.</summary>
    const double MaxHoldSeconds = 1.5;

    /// <summary>A camera move of this length within one frame is a teleport.</summary>
    const float JumpDistance = 2;

    static MapGround? s_current;

    /// <summary>In tiles; `Right` and `Bottom` are exclusive.</summary>
    readonly record struct TileRange(int Left, int Top, int Right, int Bottom)
    {
        public bool Has(int column, int line) => column >= Left && column < Right && line >= Top && line < Bottom;
    }

    readonly Stack<SceneObject> _pool = [];
    MapFiles? _files;
    SceneObject?[] _tiles = [];

    /// <summary>Apart from the tiles, which may be destroyed with their scene before their pictures are freed.</summary>
    Texture?[] _pictures = [];
    double[] _retryAt = [];
    int _columns, _lines, _loading;
    TileRange _range;

    /// <summary>The centre of the next view, while its tiles load.</summary>
    Vector2? _next;
    double _holdUntil;
    bool _isTrimmed;

    /// <summary>The ground of the current scene, if it has one.</summary>
    internal static MapGround? Current => s_current.Live();

    /// <summary>How many tiles are in memory.</summary>
    public int Count { get; private set; }

    /// <summary>All tiles in range are loaded.</summary>
    public bool IsFullyLoaded { get; private set; }

    /// <summary>Switches to this map's tiles. Returns when those in view around `place` are loaded, or after a time-out.</summary>
    internal async Task Enter(MapFiles files, int width, int height, Vector3 place)
    {
        var (columns, lines) = Define.MapTiles(width, height);
        var half = Camera.Main is { } camera ? GroundView.Half(camera) : default;
        var seen = Around(GroundView.Middle(place, half, width, height), half, ring: 0, columns, lines);
        var first = new List<(int Index, Task<Texture?> Picture)>();
        for (int line = seen.Top; line < seen.Bottom; line++)
            for (int column = seen.Left; column < seen.Right; column++)
                first.Add((column + line * columns, FetchTile(files, column + line * columns)));
        double deadline = Clock.Real + FirstTilesSeconds;
        while (!first.TrueForAll(static tile => tile.Picture.IsCompleted) && Clock.Real < deadline)
            await Task.Yield();
        if (files.IsCancelled || !IsAlive)
            return;
        // The old ground stays until the new one is ready.
        Clear();
        _files = files;
        (_columns, _lines) = (columns, lines);
        (_tiles, _pictures, _retryAt) = (new SceneObject?[columns * lines], new Texture?[columns * lines], new double[columns * lines]);
        Owner.Angles = new(90, 0, 0);
        foreach (var (index, picture) in first)
            if (!picture.IsCompleted)
                Load(index, picture);
            else if (picture.Result is { } texture)
                Put(index, texture);
    }

    /// <summary>Whether the camera may move there now. A teleport waits until the new tiles are loaded.</summary>
    internal bool CanShow(Vector2 from, Vector2 to, Vector2 half)
    {
        if (Vector2.DistanceSquared(from, to) < JumpDistance * JumpDistance || _files is null
            || IsLoaded(Around(to, half, ring: 0, _columns, _lines))
            || (_next is not null && Clock.Real > _holdUntil))
        {
            _next = null;
            return true;
        }
        if (_next is null)
            _holdUntil = Clock.Real + MaxHoldSeconds;
        _next = to;
        return false;
    }

    protected override void OnCreated() => s_current = this;

    protected override void OnLate()
    {
        if (_files is null || Camera.Main is not { } camera)
            return;
        var range = Around(_next ?? GroundView.Seen(camera.Owner), GroundView.Half(camera), _next is null ? 1 : 0, _columns, _lines);
        if (range != _range)
        {
            _range = range;
            IsFullyLoaded = _isTrimmed = false;
        }
        if (!_isTrimmed && _next is null)
        {
            RemoveOutOfRange();
            _isTrimmed = true;
        }
        while (!IsFullyLoaded && _loading < MaxParallelLoads && NearestMissing() is int index and >= 0)
            Load(index, FetchTile(_files, index));
    }

    protected override void OnDestroyed() => Clear();

    static TileRange Around(Vector2 middle, Vector2 half, int ring, int columns, int lines)
    {
        int column = Column(middle.X), line = Line(middle.Y);
        int left = Math.Min(Column(middle.X - half.X) - ring, column - 2);
        int top = Math.Min(Line(middle.Y - half.Y) - ring, line - 1);
        int right = Math.Max(Column(middle.X + half.X) + ring, column + 3) + 1;
        int bottom = Math.Max(Line(middle.Y + half.Y) + ring, line + 1) + 1;
        return new(Math.Max(left, 0), Math.Max(top, 0), Math.Min(right, columns), Math.Min(bottom, lines));

        static int Column(float x) => (int)MathF.Floor((x + Define.MapGridX / 2) / Define.MapBlockSizeX);
        static int Line(float z) => (int)MathF.Floor((z + Define.MapGridZ / 2) / Define.MapBlockSizeZ);
    }

    bool IsLoaded(TileRange range)
    {
        for (int line = range.Top; line < range.Bottom; line++)
            for (int column = range.Left; column < range.Right; column++)
                if (_tiles[column + line * _columns] is null)
                    return false;
        return true;
    }

    /// <summary>The missing tile nearest to the centre of the view; -1 when none is due.</summary>
    int NearestMissing()
    {
        int found = -1, least = int.MaxValue;
        bool isWhole = true;
        for (int line = _range.Top; line < _range.Bottom; line++)
            for (int column = _range.Left; column < _range.Right; column++)
            {
                int index = column + line * _columns;
                if (_tiles[index] is not null)
                    continue;
                isWhole = false;
                int x = 2 * column + 1 - _range.Left - _range.Right, z = 2 * line + 1 - _range.Top - _range.Bottom;
                if (_retryAt[index] <= Clock.Real && x * x + z * z < least)
                    (found, least) = (index, x * x + z * z);
            }
        IsFullyLoaded = isWhole;
        return found;
    }

    async void Load(int index, Task<Texture?> picture)
    {
        var files = _files!;
        _loading++;
        // Prevents a second request while this one runs.
        _retryAt[index] = double.MaxValue;
        var texture = await picture;
        _loading--;
        if (files != _files || !IsAlive)
        {
            texture?.Destroy();
            return;
        }
        _retryAt[index] = texture is null ? Clock.Real + RetryDelaySeconds : 0;
        if (texture is null)
            return;
        if (_tiles[index] is null && _range.Has(index % _columns, index / _columns))
            Put(index, texture);
        else
            texture.Destroy();
    }

    /// <summary>Includes the upload to the GPU, before which the tile would be drawn as a hole.</summary>
    static async Task<Texture?> FetchTile(MapFiles files, int index)
    {
        var texture = await files.Tile(index);
        while (texture is { IsAlive: true } && !texture.Prepare())
            await Task.Yield();
        return texture;
    }

    void Put(int index, Texture texture)
    {
        if (!_pool.TryPop(out var tile))
        {
            tile = new SceneObject("", Owner) { Layer = GroundLayer, Angles = new(0, 180, 180) };
            var quad = tile.Add<MeshRenderer>();
            (quad.Mesh, quad.Shared) = (Mesh.Quad, [new Material(MaterialKind.Plain)]);
        }
        int column = index % _columns, line = index / _columns;
        tile.Name = $"{index}-{line}-{column}";
        tile.Position = new(Define.MapBlockSizeX * (column + 0.5f) - Define.MapGridX / 2,
            Define.MapBlockSizeZ * (line + 0.5f) - Define.MapGridZ / 2, 0);
        tile.Scale = new(Define.MapBlockSizeX + Overlap, Define.MapBlockSizeZ + Overlap, 1);
        tile.Get<MeshRenderer>()!.Shared[0].Texture = texture;
        tile.Active = true;
        (_tiles[index], _pictures[index]) = (tile, texture);
        Count++;
    }

    void RemoveOutOfRange()
    {
        for (int index = 0; index < _tiles.Length; index++)
            if (_tiles[index] is not null && !_range.Has(index % _columns, index / _columns))
                Remove(index);
    }

    void Clear()
    {
        for (int index = 0; index < _tiles.Length; index++)
            Remove(index);
        _files = null;
        _range = default;
        _next = null;
        IsFullyLoaded = false;
    }

    void Remove(int index)
    {
        if (_tiles[index] is not { } tile)
            return;
        _pictures[index]!.Destroy();
        (_tiles[index], _pictures[index]) = (null, null);
        Count--;
        if (!tile.IsAlive)
            return;
        tile.Active = false;
        _pool.Push(tile);
    }
}
