namespace Willowgate.ContentBuilder;

/// <summary>A line of a source file that is neither empty nor a comment.</summary>
readonly record struct SourceLine(string File, int Number, string Text)
{
    public string Place => $"{File}({Number})";
}

/// <summary>A list that is kept as a folder with one file per feature, so that no two features edit the same file.</summary>
static class FeatureFiles
{
    /// <summary>The files of a folder: `Base` first, the others by name. A folder that does not exist has none.</summary>
    public static string[] In(string folder, string pattern = "*.txt") => !Directory.Exists(folder) ? [] :
    [
        .. Directory.GetFiles(folder, pattern).OrderBy(file => Path.GetFileNameWithoutExtension(file) != "Base").ThenBy(file => file, StringComparer.Ordinal),
    ];

    /// <summary>The C# files of a project, without those that its build makes. A folder that does not exist has none.</summary>
    public static IEnumerable<string> Code(string project) => !Directory.Exists(project) ? [] :
        Directory.GetFiles(project, "*.cs", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
            .Where(file => !file.StartsWith(Path.Combine(project, "obj"), StringComparison.Ordinal));

    public static IEnumerable<SourceLine> Lines(IEnumerable<string> files) => files
        .SelectMany(file => File.ReadLines(file).Select((text, index) => new SourceLine(file, index + 1, text)))
        .Where(line => !string.IsNullOrWhiteSpace(line.Text) && !line.Text.StartsWith('#'));

    /// <summary>The result of `read`, whose faults are reported with the name of the file or line that it reads.</summary>
    public static T At<T>(string place, Func<T> read)
    {
        try
        {
            return read();
        }
        catch (Exception e) when (e is FormatException or IOException)
        {
            throw new FormatException($"{place}: {e.Message}");
        }
    }
}

/// <summary>Remembers where each key of a list was defined, to name both places when one is defined again.</summary>
sealed class UniqueKeys
{
    readonly Dictionary<string, SourceLine> _first = [];

    public void Add(string key, SourceLine line)
    {
        if (!_first.TryAdd(key, line))
            throw new FormatException($"{line.Place}: {key} is already defined in {_first[key].Place}");
    }
}
