using System.Globalization;
using System.Text.RegularExpressions;

namespace Willowgate.ContentBuilder.Maps;

/// <summary>The named cells of all maps, from `content/maps/spots`. Table rows refer to them as `@town.mayor`.</summary>
sealed partial class MapSpots
{
    readonly Dictionary<string, Dictionary<string, Cell>> _maps = [];

    /// <summary>`content` is the folder that holds `maps`.</summary>
    public MapSpots(string content)
    {
        string folder = Path.Combine(content, "maps", "spots");
        if (Directory.Exists(folder))
            foreach (string file in Directory.GetFiles(folder, "*.txt"))
                _maps[Path.GetFileNameWithoutExtension(file)] = Read(file);
    }

    public IReadOnlyDictionary<string, Cell> Of(string map) => _maps.GetValueOrDefault(map, []);

    /// <summary>Replaces `@map.spot` by "column,row", `@map.spot.x` by the column and `@map.spot.z` by the row. An unknown name is left as it is, so that the
    /// table check reports it with its file and line.</summary>
    public string[] Resolve(string[] lines) => Array.ConvertAll(lines, line => Reference().Replace(line, Resolve));

    string Resolve(Match reference)
    {
        if (!Of(reference.Groups["map"].Value).TryGetValue(reference.Groups["spot"].Value, out var cell))
            return reference.Value;
        return reference.Groups["axis"].Value switch
        {
            "x" => $"{cell.X}",
            "z" => $"{cell.Z}",
            _ => $"{cell.X},{cell.Z}",
        };
    }

    static Dictionary<string, Cell> Read(string file)
    {
        var spots = new Dictionary<string, Cell>();
        foreach (string line in File.ReadLines(file).Where(line => line is not ("" or ['#', ..])))
            if (line.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries) is not [var name, var x, var z]
                || !int.TryParse(x, CultureInfo.InvariantCulture, out int column)
                || !int.TryParse(z, CultureInfo.InvariantCulture, out int row)
                || !spots.TryAdd(name, new(column, row)))
                throw new FormatException($"{file}: '{line}' should be a new name and its cell");
        return spots;
    }

    [GeneratedRegex(@"@(?<map>[a-z]+)\.(?<spot>[a-z0-9_]+)(\.(?<axis>[xz]))?")]
    private static partial Regex Reference();
}
