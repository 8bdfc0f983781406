using SkiaSharp;

namespace Willowgate.ContentBuilder.Art;

/// <summary>A surface's material; the number is stored in the palette's alpha.</summary>
enum Surface { Cloth, Metal, Glow, Mark, Skin }

/// <summary>The colours of one model. A mesh names cells, never colours, so another palette recolours it.</summary>
sealed class Palette
{
    public const int Columns = 16, Rows = 8;

    static readonly uint Gilding = (uint)SKColor.Parse("#FFB02E");

    readonly List<(uint Colour, Surface Surface)> _cells = [];
    readonly Dictionary<string, int> _names = [];

    /// <summary>The cell of a named colour.</summary>
    public int this[string name] => _names.TryGetValue(name, out int cell) ? cell
        : throw new FormatException($"no colour is called '{name}'");

    public uint Colour(int cell) => _cells[cell].Colour;
    public Surface Surface(int cell) => _cells[cell].Surface;

    public void Name(string name, uint colour, Surface surface)
    {
        _names.Add(name, _cells.Count);
        _cells.Add((colour, surface));
    }

    /// <summary>The cell of a colour that needs no name.</summary>
    public int Of(uint colour, Surface surface = Art.Surface.Cloth)
    {
        int cell = _cells.IndexOf((colour, surface));
        if (cell >= 0)
            return cell;
        _cells.Add((colour, surface));
        return _cells.Count - 1;
    }

    /// <summary>A cell's colour, mixed with a fraction of another one.</summary>
    public int Mix(int cell, uint with, float share) => Of(Tint.Mix(_cells[cell].Colour, with, share), _cells[cell].Surface);

    /// <summary>The same palette, tinted gold.</summary>
    public Palette Gilded()
    {
        var gilded = new Palette();
        foreach (var (colour, surface) in _cells)
            gilded._cells.Add((Tint.Mix(colour, Gilding, .55f), surface));
        return gilded;
    }

    /// <summary>A cell's texture coordinates.</summary>
    public static Vector2 Place(int cell) => new((cell % Columns + .5f) / Columns, (cell / Columns + .5f) / Rows);

    /// <summary>The palette as a PNG, one pixel per cell. Its colours are not multiplied by its alpha.</summary>
    public byte[] ToPng()
    {
        if (_cells.Count > Columns * Rows)
            throw new FormatException($"{_cells.Count} colours, but a palette holds {Columns * Rows}");
        using var picture = new SKBitmap(Columns, Rows, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        for (int i = 0; i < Columns * Rows; i++)
        {
            var (colour, surface) = i < _cells.Count ? _cells[i] : default;
            picture.SetPixel(i % Columns, i / Columns, ((SKColor)colour).WithAlpha((byte)(255 - 16 * (int)surface)));
        }
        using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }
}
