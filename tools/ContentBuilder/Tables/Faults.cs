namespace Willowgate.ContentBuilder.Tables;

/// What is wrong with the tables, by file, line and column; and what they name that does not exist yet.
sealed class Faults
{
    public List<string> Errors { get; } = [];
    public SortedSet<string> Warnings { get; } = new(StringComparer.Ordinal);

    public void Add(string file, int line, string column, string message) =>
        Errors.Add($"{file}:{line} {column}: {message}");
}
