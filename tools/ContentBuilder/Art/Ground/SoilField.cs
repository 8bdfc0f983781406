namespace Willowgate.ContentBuilder.Art.Ground;

/// <summary>The ground of a cell. `Natural` is what the land has by itself: grass, sand, ash or a stone floor.</summary>
enum Soil { Natural, Earth, Water, Rock }

/// <summary>Blends cells and paths into smooth fields with slightly uneven borders. It covers one paint area and a margin around it.</summary>
sealed class SoilField
{
    // Ground cover asks for points this far outside the area.
    const float Margin = 3;

    /// <summary>How fast a soil's weight grows with the distance from a border, per scene unit.</summary>
    public const float Slope = 1.3f;

    readonly Soil[,] _cells;
    readonly bool[] _isPresent = new bool[Enum.GetValues<Soil>().Length];
    readonly PathSegment[] _paths;
    readonly Vector2 _cellSize;
    readonly int _left, _top, _seed;

    public SoilField(Terrain terrain, PaintArea area)
    {
        (_cellSize, _seed) = (terrain.CellSize, terrain.Seed);
        var from = (area.From - new Vector2(Margin)) / _cellSize;
        var size = (area.To - area.From + new Vector2(2 * Margin)) / _cellSize;
        (_left, _top) = ((int)MathF.Floor(from.X) - 2, (int)MathF.Floor(from.Y) - 2);
        _cells = new Soil[(int)size.X + 7, (int)size.Y + 7];
        for (int x = 0; x < _cells.GetLength(0); x++)
            for (int z = 0; z < _cells.GetLength(1); z++)
            {
                _cells[x, z] = terrain.SoilAt(_left + x, _top + z);
                _isPresent[(int)_cells[x, z]] = true;
            }
        _paths = [.. terrain.Layout.Paths.Where(path => area.IsNear(path.From, Margin + path.HalfWidth))];
    }

    public bool Has(Soil soil) => _isPresent[(int)soil] || (soil == Soil.Earth && _paths.Length > 0);

    /// <summary>From 0 to 1; above a half the point has this soil.</summary>
    public float Share(Soil soil, Vector2 point)
    {
        float share = _isPresent[(int)soil] ? OfCells(soil, point) : 0;
        return soil == Soil.Earth ? MathF.Max(share, OfPaths(point)) : share;
    }

    float OfPaths(Vector2 point)
    {
        float inside = -1;
        foreach (var (from, to, halfWidth) in _paths)
        {
            if (Vector2.DistanceSquared(point, from) > (halfWidth + 1) * (halfWidth + 1))
                continue;
            float along = Math.Clamp(Vector2.Dot(point - from, to - from) / Vector2.DistanceSquared(from, to), 0, 1);
            inside = MathF.Max(inside, halfWidth - Vector2.Distance(point, Vector2.Lerp(from, to, along)));
        }
        return inside < -.5f ? 0 : Math.Clamp(.5f + inside * Slope + Roughness(point), 0, 1);
    }

    float OfCells(Soil soil, Vector2 point)
    {
        float x = point.X / _cellSize.X, z = point.Y / _cellSize.Y, sum = 0;
        int column = (int)MathF.Floor(x), row = (int)MathF.Floor(z);
        for (int j = -1; j <= 2; j++)
            for (int i = -1; i <= 2; i++)
                if (_cells[column + i - _left, row + j - _top] == soil)
                    sum += Weight(x - column - i) * Weight(z - row - j);
        return sum is 0 or > .9999f ? sum : sum + Roughness(point);
    }

    // A cubic B-spline, two cells to each side; the weights of all cells add up to one.
    static float Weight(float away)
    {
        away = MathF.Abs(away);
        return away < 1 ? (4 - 6 * away * away + 3 * away * away * away) / 6 : away < 2 ? (2 - away) * (2 - away) * (2 - away) / 6 : 0;
    }

    // The noise is rotated because borders often run along the axes and would wave evenly.
    float Roughness(Vector2 point)
    {
        var rotated = new Vector2(point.X * .8f - point.Y * .6f, point.X * .6f + point.Y * .8f);
        return .16f * (Noise(rotated * 1.1f) - .5f) + .11f * (Noise(rotated * 4.7f) - .5f);
    }

    float Noise(Vector2 point)
    {
        int x = (int)MathF.Floor(point.X), z = (int)MathF.Floor(point.Y);
        float u = point.X - x, v = point.Y - z;
        u = u * u * (3 - 2 * u);
        v = v * v * (3 - 2 * v);
        return float.Lerp(float.Lerp(Value(x, z), Value(x + 1, z), u), float.Lerp(Value(x, z + 1), Value(x + 1, z + 1), u), v);
    }

    float Value(int x, int z) => new GridRandom(_seed, -1, x, z).Next();
}
