using System.Globalization;
using SkiaSharp;
using Willowgate.ContentBuilder.Art.Ground;

namespace Willowgate.ContentBuilder.Maps;

/// What a letter of a map means: the ground, and what stands on it. A thing covers `Size` cells and hides `Hidden` behind it.
sealed record Sign(bool IsFree, Soil Soil, string[] Things, SKSizeI Size, SKSizeI Hidden);

/// The letters of all maps. The first lines of `legend.txt` tell how it is written.
sealed class Legend
{
    readonly Dictionary<char, Sign> _signs = [];

    public Legend(string file)
    {
        int number = 0;
        foreach (string line in File.ReadLines(file))
        {
            number++;
            string[] words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0 || words[0] == "#")
                continue;
            if (words.Length is not (3 or 6) || words[0].Length != 1 || words[1] is not ("free" or "blocked")
                || !Enum.TryParse(words[2], ignoreCase: true, out Soil soil))
                throw new FormatException($"{file}({number}): '{line}' is no letter with its meaning");
            _signs[words[0][0]] = new(words[1] == "free", soil, words.Length > 3 ? words[3].Split('/') : [],
                words.Length > 3 ? Size(words[4]) : new(1, 1), words.Length > 3 ? Size(words[5]) : default);
        }
    }

    public Sign? this[char letter] => _signs.GetValueOrDefault(letter);

    static SKSizeI Size(string text)
    {
        string[] sides = text.Split('x');
        return new(int.Parse(sides[0], CultureInfo.InvariantCulture), int.Parse(sides[1], CultureInfo.InvariantCulture));
    }
}
