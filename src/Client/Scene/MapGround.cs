namespace Willowgate;

/// The painted ground: the tiles that the camera sees and one ring around them, the nearest first.
public sealed class MapGround : Component
{
    /// Tiles that are fetched at once, and seconds until one that did not come is asked for again.
    const int AtOnce = 6;
    const double Patience = 1.5;

    /// Neighbours overlap by a hair, or their edges would let the background shine through.
    const float Overlap = 0.002f;

    internal const int GroundLayer = 10;

    /// So many seconds at most the old place stays in view when the hero has jumped to another one.
    const double LongestLook = 1.5;

    /// Nobody walks so far between two frames.
    const float Jump = 2;

    static MapGround? s_current;

    /// In tiles; the ends do not belong to it.
    readonly record struct Window(int Left, int Top, int Right, int Bottom)
    {
        public bool Has(int column, int line) => column >= Left && column < Right && line >= Top && line < Bottom;
    }

    readonly Stack<SceneObject> _spare = [];
    MapFiles? _files;
    SceneObject?[] _tiles = [];
    double[] _askAgain = [];
    int _columns, _lines, _loading;
    Window _window;

    /// The middle of the view to come, while its ground is on its way.
    Vector2? _next;
    double _nextBy;
    bool _isTidy;

    /// That of the present scene; null where there is none.
    internal static MapGround? Current => s_current.Live();

    /// How many tiles are in memory.
    public int Count { get; private set; }

    /// Nothing is missing.
    public bool IsWhole { get; private set; }

    /// The ground of this map from now on. Returns when all that can be seen around a place is there.
    internal async Task Enter(MapFiles files, int width, int height, Vector3 place)
    {
        var (columns, lines) = Define.MapTiles(width, height);
        var half = Camera.Main is { } camera ? GroundView.Half(camera) : default;
        var seen = Around(GroundView.Middle(place, half, width, height), half, ring: 0, columns, lines);
        var first = new List<(int Index, Task<Texture?> Picture)>();
        for (int line = seen.Top; line < seen.Bottom; line++)
            for (int column = seen.Left; column < seen.Right; column++)
                first.Add((column + line * columns, files.Tile(column + line * columns)));
        foreach (var (_, picture) in first)
            await Prepare(await picture);
        if (files.IsDropped || !IsAlive)
            return;
        // The old ground stays until the new one can take its place.
        Clear();
        (_files, _columns, _lines) = (files, columns, lines);
        (_tiles, _askAgain) = (new SceneObject?[columns * lines], new double[columns * lines]);
        Owner.Angles = new(90, 0, 0);
        foreach (var (index, picture) in first)
            if (picture.Result is { } texture)
                Put(index, texture);
    }

    /// Whether the view may go there. It glides wherever it likes; when it jumps, what was seen stays until the new ground has come.
    internal bool CanShow(Vector2 from, Vector2 to, Vector2 half)
    {
        if (Vector2.DistanceSquared(from, to) < Jump * Jump || _files is null || IsThere(Around(to, half, ring: 0, _columns, _lines))
            || (_next is not null && Clock.Real > _nextBy))
        {
            _next = null;
            return true;
        }
        if (_next is null)
            _nextBy = Clock.Real + LongestLook;
        _next = to;
        return false;
    }

    protected override void OnCreated() => s_current = this;

    protected override void OnLate()
    {
        if (_files is null || Camera.Main is not { } camera)
            return;
        var window = Around(_next ?? GroundView.Seen(camera.Owner), GroundView.Half(camera), _next is null ? 1 : 0, _columns, _lines);
        if (window != _window)
        {
            _window = window;
            IsWhole = _isTidy = false;
        }
        if (!_isTidy && _next is null)
        {
            TakeAway();
            _isTidy = true;
        }
        while (!IsWhole && _loading < AtOnce && Nearest() is int index and >= 0)
            Load(index);
    }

    protected override void OnDestroyed() => Clear();

    static Window Around(Vector2 middle, Vector2 half, int ring, int columns, int lines)
    {
        int column = Column(middle.X), line = Line(middle.Y);
        return new(Math.Max(Math.Min(Column(middle.X - half.X) - ring, column - 2), 0), Math.Max(Math.Min(Line(middle.Y - half.Y) - ring, line - 1), 0),
            Math.Min(Math.Max(Column(middle.X + half.X) + ring, column + 3) + 1, columns),
                Math.Min(Math.Max(Line(middle.Y + half.Y) + ring, line + 1) + 1, lines));

        static int Column(float x) => (int)MathF.Floor((x + Define.MapGridX / 2) / Define.MapBlockSizeX);
        static int Line(float z) => (int)MathF.Floor((z + Define.MapGridZ / 2) / Define.MapBlockSizeZ);
    }

    bool IsThere(Window window)
    {
        for (int line = window.Top; line < window.Bottom; line++)
            for (int column = window.Left; column < window.Right; column++)
                if (_tiles[column + line * _columns] is null)
                    return false;
        return true;
    }

    /// The missing tile that lies nearest to the middle of the view; -1 when none need be asked for now.
    int Nearest()
    {
        int found = -1, least = int.MaxValue;
        bool isWhole = true;
        for (int line = _window.Top; line < _window.Bottom; line++)
            for (int column = _window.Left; column < _window.Right; column++)
            {
                int index = column + line * _columns;
                if (_tiles[index] is not null)
                    continue;
                isWhole = false;
                int x = 2 * column + 1 - _window.Left - _window.Right, z = 2 * line + 1 - _window.Top - _window.Bottom;
                if (_askAgain[index] <= Clock.Real && x * x + z * z < least)
                    (found, least) = (index, x * x + z * z);
            }
        IsWhole = isWhole;
        return found;
    }

    async void Load(int index)
    {
        var files = _files!;
        _loading++;
        // Nobody else asks for it meanwhile.
        _askAgain[index] = double.MaxValue;
        var texture = await files.Tile(index);
        await Prepare(texture);
        _loading--;
        if (files != _files || !IsAlive)
        {
            texture?.Destroy();
            return;
        }
        _askAgain[index] = texture is null ? Clock.Real + Patience : 0;
        if (texture is null)
            return;
        if (_tiles[index] is null && _window.Has(index % _columns, index / _columns))
            Put(index, texture);
        else
            texture.Destroy();
    }

    /// A tile that were still on its way to the graphics card would be a hole.
    static async Task Prepare(Texture? texture)
    {
        while (texture is { IsAlive: true } && !texture.Prepare())
            await System.Threading.Tasks.Task.Yield();
    }

    void Put(int index, Texture texture)
    {
        if (!_spare.TryPop(out var tile))
        {
            tile = new SceneObject("", Owner) { Layer = GroundLayer, Angles = new(0, 180, 180) };
            var quad = tile.Add<MeshRenderer>();
            (quad.Mesh, quad.Shared) = (Mesh.Quad, [new Material(Look.Plain)]);
        }
        int column = index % _columns, line = index / _columns;
        tile.Name = $"{index}-{line}-{column}";
        tile.Position = new(Define.MapBlockSizeX * (column + 0.5f) - Define.MapGridX / 2, Define.MapBlockSizeZ * (line + 0.5f) - Define.MapGridZ / 2, 0);
        tile.Scale = new(Define.MapBlockSizeX + Overlap, Define.MapBlockSizeZ + Overlap, 1);
        tile.Get<MeshRenderer>()!.Shared[0].Texture = texture;
        tile.Active = true;
        _tiles[index] = tile;
        Count++;
    }

    void TakeAway()
    {
        for (int index = 0; index < _tiles.Length; index++)
            if (_tiles[index] is not null && !_window.Has(index % _columns, index / _columns))
                Remove(index);
    }

    void Clear()
    {
        for (int index = 0; index < _tiles.Length; index++)
            Remove(index);
        (_files, _window, _next, IsWhole) = (null, default, null, false);
    }

    void Remove(int index)
    {
        if (_tiles[index] is not { } tile)
            return;
        _tiles[index] = null;
        Count--;
        if (!tile.IsAlive)
            return;
        tile.Active = false;
        tile.Get<MeshRenderer>()!.Shared[0].Texture?.Destroy();
        _spare.Push(tile);
    }
}
