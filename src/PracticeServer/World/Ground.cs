namespace Willowgate.PracticeServer;

/// <summary>Distances on a map, and which cells are free.</summary>
static class Ground
{
    const int WireUnitsPerCell = 100_000;

    /// <summary>Whether a unit can stand there. Without maps all is free.</summary>
    public static Func<int, Cell, bool> IsFree { get; set; } = static (_, _) => true;

    /// <summary>Steps from one cell to the other.</summary>
    public static int Steps(Cell a, Cell b) => a.StepsTo(b);

    /// <summary>World units between the middles of two cells.</summary>
    public static double Length(int map, Cell a, Cell b)
    {
        var row = MapFactorDefManager.GetDataByID(map) ?? MapFactorDefManager.GetDataByID(1)
            ?? new() { m_mapBaseGridX = 48, m_mapBaseGridZ = 32, m_cameraAngle = 30 };
        double depth = row.m_mapBaseGridZ / 100 / Math.Sin((row.m_cameraAngle + 5) * Math.PI / 180);
        return Math.Sqrt(Math.Pow((a.X - b.X) * row.m_mapBaseGridX / 100, 2) + Math.Pow((a.Z - b.Z) * depth, 2));
    }

    /// <summary>The free neighbour that leads on toward a cell, straight or diagonally; null when there is none.</summary>
    public static Cell? Toward(int map, Cell from, Cell to, Func<Cell, bool>? isWanted = null)
    {
        int x = Math.Sign(to.X - from.X), z = Math.Sign(to.Z - from.Z);
        foreach (var next in (ReadOnlySpan<Cell>)[new(from.X + x, from.Z + z), new(from.X + x, from.Z), new(from.X, from.Z + z)])
            if (next != from && IsFree(map, next) && isWanted?.Invoke(next) != false)
                return next;
        if (isWanted is null || (x == 0) == (z == 0))
            return null;
        // The straight path is blocked: go around.
        foreach (var next in (ReadOnlySpan<Cell>)[new(from.X + x + z, from.Z + z + x), new(from.X + x - z, from.Z + z - x)])
            if (IsFree(map, next) && isWanted(next))
                return next;
        return null;
    }

    public static int Wire(int cell) => cell * WireUnitsPerCell;

    public static Cell FromWire(int x, int y) => new(x / WireUnitsPerCell, y / WireUnitsPerCell);

    /// <summary>Loads the tables, unless the client in this process has done so.</summary>
    public static void EnsureTables()
    {
        if (MonsterrefreshDefManager.GetDataByID(1) is not null)
            return;
        GameTables.Load(name =>
            Path.Combine(FileHost.Content, "ConfigFiles", name) is var file && File.Exists(file) ? File.ReadAllBytes(file) : null);
    }
}
