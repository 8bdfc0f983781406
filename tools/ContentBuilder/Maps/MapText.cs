using System.Globalization;
using SkiaSharp;
using Willowgate.ContentBuilder.Art.Ground;

namespace Willowgate.ContentBuilder.Maps;

/// A map as a person types it: a letter a cell, a line a row, and before them what the map is called by.
sealed class MapText
{
    readonly string[] _rows;

    public MapText(string file)
    {
        File = file;
        string[] lines = System.IO.File.ReadAllLines(file);
        int first = Array.FindIndex(lines, line => line.Length > 0 && !line.Contains(' '));
        if (first < 0)
            throw new FormatException($"{file}: no cells");
        FirstLine = first + 1;
        _rows = lines[first..];
        for (int row = 0; row < _rows.Length; row++)
            if (_rows[row].Length != _rows[0].Length)
                throw new FormatException($"{file}({FirstLine + row}): {_rows[row].Length} cells, the first row has {_rows[0].Length}");
        foreach (string line in lines[..first])
            if (line.Split(' ') is ["resource", var number])
                Resource = int.Parse(number, CultureInfo.InvariantCulture);
            else if (line.Split(' ') is ["land", var land])
                Land = land;
            else if (line is not ("" or ['#', ..]))
                throw new FormatException($"{file}: '{line}' means nothing here");
    }

    public string File { get; }

    /// The number under which the game asks for the map's files.
    public int Resource { get; }

    /// The country whose colours the ground has.
    public string Land { get; } = "meadow";

    public int Width => _rows[0].Length;
    public int Height => _rows.Length;
    public char this[int x, int z] => _rows[z][x];

    /// The line on which the first row stands.
    public int FirstLine { get; }
}

/// What the letters of a map make of it.
sealed class MapPlan
{
    readonly MapText _text;
    readonly Legend _legend;
    readonly byte[,] _codes;

    public MapPlan(MapText text, Legend legend, Func<string, int> variants)
    {
        (_text, _legend) = (text, legend);
        _codes = new byte[text.Width, text.Height];
        var covered = new bool[text.Width, text.Height];
        for (int z = 0; z < text.Height; z++)
            for (int x = 0; x < text.Width; x++)
            {
                var sign = legend[text[x, z]]
                    ?? throw new FormatException($"{text.File}({text.FirstLine + z}): '{text[x, z]}' in column {x} is not in the legend");
                if (!sign.IsFree)
                    _codes[x, z] = MapGrid.Blocked;
                if (sign.Things.Length == 0 || covered[x, z])
                    continue;
                Cover(covered, x, z, sign.Size);
                Hide(x, z, sign);
                var dice = new Dice(text.Resource, 40, x, z);
                string thing = dice.Pick(sign.Things);
                int count = variants(thing);
                // What grows does not grow in rows.
                float stray = count > 1 ? .22f : 0;
                Things.Add((thing, x + (sign.Size.Width - 1) / 2f + dice.Between(-stray, stray),
                    z + (sign.Size.Height - 1) / 2f + dice.Between(-stray, stray), dice.Below(count)));
            }
    }

    /// What stands on the ground, its middle in cells.
    public List<(string Name, float X, float Z, int Variant)> Things { get; } = [];

    public byte Code(int x, int z) => _codes[x, z];

    /// Beyond its rim the ground of a map goes on.
    public Soil Soil(int x, int z) => _legend[_text[Math.Clamp(x, 0, _text.Width - 1), Math.Clamp(z, 0, _text.Height - 1)]]!.Soil;

    void Cover(bool[,] covered, int left, int top, SKSizeI size)
    {
        for (int z = top; z < top + size.Height; z++)
            for (int x = left; x < left + size.Width; x++)
            {
                if (x >= _text.Width || z >= _text.Height || _text[x, z] != _text[left, top] || covered[x, z])
                    throw new FormatException($"{_text.File}({_text.FirstLine + top}): '{_text[left, top]}' in column {left} begins a thing of "
                        + $"{size.Width} × {size.Height} cells, which are not all there");
                covered[x, z] = true;
            }
    }

    void Hide(int left, int top, Sign sign)
    {
        left += (sign.Size.Width - sign.Hidden.Width) / 2;
        for (int z = Math.Max(0, top - sign.Hidden.Height); z < top; z++)
            for (int x = Math.Max(0, left); x < Math.Min(left + sign.Hidden.Width, _text.Width); x++)
                if (_legend[_text[x, z]] is { IsFree: true })
                    _codes[x, z] = MapGrid.SeeThrough;
    }
}
