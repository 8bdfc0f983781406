using Willowgate.ContentBuilder.Art.Ground;

namespace Willowgate.ContentBuilder.Maps;

/// <summary>What a letter of a map means: whether units can walk there, the soil, and the props of which one is picked at random.</summary>
sealed record LegendEntry(bool IsFree, Soil Soil, string[] Props);

/// <summary>The letters of all maps. The first lines of `legend.txt` describe its format.</summary>
sealed class Legend
{
    readonly Dictionary<char, LegendEntry> _entries = [];

    public Legend(string file)
    {
        foreach (var (index, line) in File.ReadLines(file).Index().Where(line => line.Item is not ("" or ['#', ..])))
        {
            if (line.Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [[char letter], ("free" or "blocked") and var access, var ground, .. var props]
                || !Enum.TryParse(ground, ignoreCase: true, out Soil soil))
                throw new FormatException($"{file}({index + 1}): '{line}' is no letter with its meaning");
            _entries[letter] = new(access == "free", soil, props);
        }
    }

    public LegendEntry? this[char letter] => _entries.GetValueOrDefault(letter);
}
