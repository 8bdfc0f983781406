using System.Globalization;

namespace Willowgate.ContentBuilder.Maps;

/// A `.map` file: settings, layout lines, and then the grid with one letter per cell.
sealed class MapText
{
    readonly string[] _rows;

    public MapText(string file)
    {
        File = file;
        string[] lines = System.IO.File.ReadAllLines(file);
        int first = Array.FindIndex(lines, line => line.Length > 0 && line[0] != '#' && !line.Contains(' '));
        if (first < 0)
            throw new FormatException($"{file}: no cells");
        FirstLine = first + 1;
        _rows = lines[first..];
        for (int row = 0; row < _rows.Length; row++)
            if (_rows[row].Length != _rows[0].Length)
                throw new FormatException($"{file}({FirstLine + row}): {_rows[row].Length} cells, the first row has {_rows[0].Length}");
        foreach (var (index, line) in lines[..first].Index())
            switch (line.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries))
            {
                case ["resource", var number]:
                    Resource = Number(number);
                    break;
                case ["land", var land]:
                    Land = land;
                    break;
                case ["walkable", var x, var z]:
                    WalkableFrom.Add(new(Number(x), Number(z)));
                    break;
                default:
                    LayoutLines.Add((index + 1, line));
                    break;
            }
    }

    public string File { get; }
    public string Name => Path.GetFileNameWithoutExtension(File);

    /// The number under which the game asks for the map's files.
    public int Resource { get; }

    /// A file of content/art/lands.
    public string Land { get; } = "meadow";

    /// Cells that cannot be reached from any of these are blocked.
    public List<Cell> WalkableFrom { get; } = [];

    public List<(int Number, string Text)> LayoutLines { get; } = [];

    public int Width => _rows[0].Length;
    public int Height => _rows.Length;
    public char this[int x, int z] => _rows[z][x];

    /// The line number of the first row.
    public int FirstLine { get; }

    static int Number(string word) => int.Parse(word, CultureInfo.InvariantCulture);
}
