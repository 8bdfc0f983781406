namespace Willowgate.Tables;

/// <summary>Column and row of a map. "No cell" is a `Cell?` without value.</summary>
public readonly record struct Cell(int X, int Z)
{
    /// <summary>A diagonal step counts as one. Holds for any numbers that a server may send.</summary>
    public int StepsTo(Cell other) => (int)Math.Min(Math.Max(Math.Abs((long)other.X - X), Math.Abs((long)other.Z - Z)), int.MaxValue);
}
