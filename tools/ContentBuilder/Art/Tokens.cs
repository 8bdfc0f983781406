using System.Globalization;

namespace Willowgate.ContentBuilder.Art;

/// <summary>Design tokens: named colours and sizes, read from a text file. Its first lines describe the format.</summary>
sealed class Tokens
{
    readonly Dictionary<string, uint> _colours = [];
    readonly Dictionary<string, float> _measures = [];

    /// <summary>Names that may build on those of another list.</summary>
    public Tokens(Tokens? under = null)
    {
        foreach (var (name, colour) in under?._colours ?? [])
            _colours[name] = colour;
        foreach (var (name, measure) in under?._measures ?? [])
            _measures[name] = measure;
    }

    public IReadOnlyDictionary<string, uint> Colours => _colours;

    /// <summary>The game's list, then the features' own lists, whose names serve icons, aliases and templates only.</summary>
    public static string[] Files(string content) =>
        [Path.Combine(content, "art", "tokens.txt"), .. FeatureFiles.In(Path.Combine(content, "art", "tokens"))];

    /// <summary>Reads several lists, each on top of those before it. No name may be defined in two.</summary>
    public static Tokens Read(string[] files)
    {
        var names = new UniqueKeys();
        foreach (var line in FeatureFiles.Lines(files))
            names.Add($"token '{line.Text.Split(' ')[0]}'", line);
        return files.Aggregate(new Tokens(), (under, file) => Read(file, under));
    }

    /// <summary>Reads a list of names; it may build on the names of another one.</summary>
    public static Tokens Read(string file, Tokens? under = null)
    {
        var tokens = new Tokens(under);
        int number = 0;
        foreach (string line in File.ReadLines(file))
        {
            number++;
            string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
            if (words.Length == 0 || words[0].StartsWith('#'))
                continue;
            try
            {
                tokens.Take(words);
            }
            catch (FormatException e)
            {
                throw new FormatException($"{file}({number}): {e.Message}");
            }
        }
        return tokens;
    }

    /// <summary>A colour as 0xRRGGBB, by its name or written out as "#rrggbb".</summary>
    public uint this[string name] => Colour(name);

    public uint Colour(string name) =>
        name.StartsWith('#') ? uint.Parse(name.AsSpan(1), NumberStyles.HexNumber, CultureInfo.InvariantCulture)
        : _colours.TryGetValue(name, out uint colour) ? colour
        : throw new FormatException($"no colour is called '{name}'");

    public float Measure(string name) =>
        _measures.TryGetValue(name, out float measure) ? measure
        : throw new FormatException($"no measure is called '{name}'");

    /// <summary>Defines or redefines a name from the words of one line.</summary>
    public void Take(params ReadOnlySpan<string> words)
    {
        if (words.Length == 2 && float.TryParse(words[1], NumberStyles.Float, CultureInfo.InvariantCulture, out float measure))
        {
            _measures[words[0]] = measure;
            return;
        }
        if (words.Length < 2 || (words.Length == 3 && words[2].EndsWith('%')))
            throw new FormatException($"'{string.Join(' ', words)}' is incomplete");
        uint colour = Colour(words[1]);
        if (words.Length > 2)
            colour = words[2].EndsWith('%')
                ? Tint.Mix(colour, Colour(words[3]), Number(words[2].TrimEnd('%')))
                : Tint.Shade(colour, Number(words[2]));
        _colours[words[0]] = colour;
    }

    static float Number(string text) => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture) / 100;
}
