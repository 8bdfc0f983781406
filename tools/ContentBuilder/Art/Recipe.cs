using System.Globalization;

namespace Willowgate.ContentBuilder.Art;

/// <summary>The description of one figure or object: each line is a keyword and its values. "like NAME" inherits the lines of another recipe.</summary>
sealed class Recipe
{
    /// <summary>More "like" lines lead in a circle.</summary>
    internal const int MaxDepth = 9;

    readonly Dictionary<string, string[]> _lines = [];

    /// <summary>`depth` counts the "like" lines that led to this file.</summary>
    public Recipe(string file, int depth = 0)
    {
        Name = Path.GetFileNameWithoutExtension(file);
        Files = [file];
        foreach (string line in File.ReadLines(file))
        {
            string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
            if (words.Length == 0 || words[0].StartsWith('#'))
                continue;
            if (words[0] != "like")
                _lines[words[0]] = words[1..];
            else if (depth > MaxDepth)
                throw new FormatException($"'{line}' leads back to {Name}");
            else
                Take(new(Path.Combine(Path.GetDirectoryName(file)!, words.ElementAtOrDefault(1) + ".txt"), depth + 1));
        }
    }

    // The same recipe with another seed.
    Recipe(Recipe other, int seed)
    {
        (Name, Files) = (other.Name, other.Files);
        foreach (var (word, rest) in other._lines)
            _lines[word] = rest;
        _lines["seed"] = [seed.ToString(CultureInfo.InvariantCulture)];
    }

    /// <summary>The same recipe with another random seed.</summary>
    public Recipe WithSeed(int variant) => variant == 0 ? this : new(this, (int)Number("seed", 1) + variant * 101);

    void Take(Recipe other)
    {
        Files.AddRange(other.Files);
        foreach (var (word, rest) in other._lines)
            _lines[word] = rest;
    }

    /// <summary>The file's name without extension.</summary>
    public string Name { get; }

    /// <summary>All files that were read for it.</summary>
    public List<string> Files { get; }

    /// <summary>A line's values; empty if there is no such line.</summary>
    public string[] this[string word] => _lines.GetValueOrDefault(word, []);

    public string Word(string word, string otherwise) => this[word] is [var first, ..] ? first : otherwise;

    public float Number(string word, float otherwise) =>
        this[word] is [var first, ..] ? float.Parse(first, NumberStyles.Float, CultureInfo.InvariantCulture) : otherwise;

    /// <summary>Fails on a line with an unknown keyword: most likely a typing error.</summary>
    public void Expect(Func<string, bool> known)
    {
        foreach (string word in _lines.Keys)
            if (!known(word))
                throw new FormatException($"'{word}' means nothing here");
    }
}
