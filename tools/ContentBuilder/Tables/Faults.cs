namespace Willowgate.ContentBuilder.Tables;

/// <summary>Errors in the tables, by file, line and column; and warnings about art that they name but that does not exist.</summary>
sealed class Faults
{
    public List<string> Errors { get; } = [];
    public SortedSet<string> Warnings { get; } = new(StringComparer.Ordinal);

    public void Add(string file, int line, string column, string message) =>
        Errors.Add($"{file}:{line} {column}: {message}");
}
