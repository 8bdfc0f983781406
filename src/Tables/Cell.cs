namespace Willowgate.Tables;

/// Column and row of a map. "No cell" is a `Cell?` without value.
public readonly record struct Cell(int X, int Z);
