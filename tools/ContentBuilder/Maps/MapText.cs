using System.Globalization;

namespace Willowgate.ContentBuilder.Maps;

/// <summary>A `.map` file: settings, layout lines, and then the grid with one letter per cell. One that is `like` another has that one's cells.</summary>
sealed class MapText
{
    readonly string[] _rows;
    readonly MapText? _like;

    /// <summary>All maps of a folder.</summary>
    public static List<MapText> All(string folder)
    {
        var maps = Directory.GetFiles(folder, "*.map").Order(StringComparer.Ordinal).Select(file => new MapText(file)).ToList();
        return maps.GroupBy(map => map.Resource).FirstOrDefault(same => same.Count() > 1) is not { } same ? maps
            : throw new FormatException($"two maps are resource {same.Key}: {string.Join(" and ", same.Select(map => map.File))}");
    }

    /// <summary>`depth` counts the "like" lines that led to this file.</summary>
    public MapText(string file, int depth = 0)
    {
        File = file;
        string[] lines = System.IO.File.ReadAllLines(file);
        int first = Array.FindIndex(lines, line => line.Length > 0 && line[0] != '#' && !line.Contains(' '));
        if (lines.FirstOrDefault(static line => line.StartsWith("like ", StringComparison.Ordinal)) is { } like)
        {
            if (depth > Art.Recipe.MaxDepth)
                throw new FormatException($"{file}: '{like}' leads back to {Name}");
            _like = new(Path.Combine(Path.GetDirectoryName(file)!, like[5..].Trim() + ".map"), depth + 1);
            Land = _like.Land;
            WalkableFrom.AddRange(_like.WalkableFrom);
            LayoutLines.AddRange(_like.LayoutLines);
        }
        if (first < 0 && _like is null)
            throw new FormatException($"{file}: no cells");
        if (first < 0)
            first = lines.Length;
        FirstLine = first + 1;
        _rows = first < lines.Length ? lines[first..] : _like!._rows;
        for (int row = 0; row < _rows.Length; row++)
            if (_rows[row].Length != _rows[0].Length)
                throw new FormatException($"{file}({FirstLine + row}): {_rows[row].Length} cells, the first row has {_rows[0].Length}");
        foreach (var (index, line) in lines[..first].Index())
            switch (line.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries))
            {
                case ["like", _]:
                    break;
                case ["resource", var number]:
                    Resource = Number(number, index);
                    break;
                case ["land", var land]:
                    Land = land;
                    break;
                case ["walkable", var x, var z]:
                    WalkableFrom.Add(new(Number(x, index), Number(z, index)));
                    break;
                default:
                    LayoutLines.Add((index + 1, line));
                    break;
            }
    }

    public string File { get; }
    public string Name => Path.GetFileNameWithoutExtension(File);

    /// <summary>Its own file and that of the map that it is like.</summary>
    public IEnumerable<string> Files => _like is null ? [File] : [File, .. _like.Files];

    /// <summary>The map whose named cells it has.</summary>
    public string SpotsOf => _like?.SpotsOf ?? Name;

    /// <summary>The number under which the game asks for the map's files.</summary>
    public int Resource { get; }

    /// <summary>Maps that are alike have their rocks in the same places.</summary>
    public int Seed => _like?.Seed ?? Resource;

    /// <summary>A file of content/art/lands.</summary>
    public string Land { get; } = "meadow";

    /// <summary>Cells that cannot be reached from any of these are blocked.</summary>
    public List<Cell> WalkableFrom { get; } = [];

    public List<(int Number, string Text)> LayoutLines { get; } = [];

    public int Width => _rows[0].Length;
    public int Height => _rows.Length;
    public char this[int x, int z] => _rows[z][x];

    /// <summary>The line number of the first row.</summary>
    public int FirstLine { get; }

    int Number(string word, int index) => int.TryParse(word, CultureInfo.InvariantCulture, out int number) ? number
        : throw new FormatException($"{File}({index + 1}): '{word}' is no whole number");
}
