using System.Text.RegularExpressions;

namespace Willowgate.Tests.Config;

/// <summary>`content/words.txt` says how each thing is called. All texts of the content and the code are read.</summary>
public sealed class WordingTests
{
    static readonly string s_repository = Repository.Folder;

    [Fact]
    public void Each_thing_has_one_name_in_all_texts()
    {
        string[] lines = [.. File.ReadLines(Path.Combine(s_repository, "content", "words.txt")).Where(line => line.Length > 0 && line[0] != '#')];
        HashSet<string> kept = [.. lines.Where(line => line[0] == '=').Select(line => line[1..])];
        var names = lines.Where(line => line[0] != '=').Select(line => line.Split('\t')).ToDictionary(pair => new Regex(pair[1]), pair => pair[0]);

        var files = Files("content", "*.tsv", "*.txt", "*.xml").Concat(Files("src", "*.cs")).ToList();
        Assert.True(files.Count > 500);
        Assert.Empty(
            from file in files
            from text in Texts(file)
            from name in names
            where name.Key.IsMatch(text) && !kept.Contains(text)
            select $"{Path.GetRelativePath(s_repository, file)}: {text} (it is called {name.Value})");
    }

    /// <summary>The cells, literals and attributes with Chinese words.</summary>
    static IEnumerable<string> Texts(string file) =>
        File.ReadAllText(file).Split('\t', '\n', '\r', '"').Where(static text => text.AsSpan().IndexOfAnyInRange('\u4e00', '\u9fff') >= 0);

    static IEnumerable<string> Files(string folder, params string[] patterns) => patterns
        .SelectMany(pattern => Directory.EnumerateFiles(Path.Combine(s_repository, folder), pattern, SearchOption.AllDirectories))
        .Where(static file => !file.EndsWith("words.txt", StringComparison.Ordinal) && !file.Split(Path.DirectorySeparatorChar).Contains("obj"));
}
