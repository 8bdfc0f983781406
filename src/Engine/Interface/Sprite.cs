using System.Numerics;

namespace Engine;

/// <summary>`Sliced` keeps the corners' size by the atlas border, `Tiled` repeats the picture.</summary>
public enum SpriteForm { Simple, Sliced, Tiled }

/// <summary>Where filling begins; `Clock` goes clockwise from 12.</summary>
public enum FillFrom { Left, Right, Bottom, Top, Clock }

public enum Flip { None, Across, Over, Both }

/// <summary>Shows a picture of an atlas.</summary>
public sealed class Sprite : Widget
{
    Atlas? _atlas;
    string _name = "";
    Picture? _picture;
    Vector4 _part;
    int _version = -1;
    SpriteForm _form;
    float _fill = 1;
    FillFrom _fillFrom;
    Flip _flip;
    bool _blackIsGrey = true;

    public Atlas? Atlas
    {
        get => _atlas;
        set { if (_atlas != value) { _atlas = value; Changed(); } }
    }

    /// <summary>Name in the atlas; empty = nothing is drawn.</summary>
    public string Picture
    {
        get => _name;
        set { if (_name != value) { _name = value ?? ""; Changed(); } }
    }

    public SpriteForm Form
    {
        get => _form;
        set { if (_form != value) { _form = value; Redraw(); } }
    }

    /// <summary>The fraction that is shown, 0 to 1.</summary>
    public float Fill
    {
        get => _fill;
        set
        {
            value = float.Clamp(value, 0, 1);
            if (_fill != value)
            {
                _fill = value;
                Redraw();
            }
        }
    }

    public FillFrom FillFrom
    {
        get => _fillFrom;
        set { if (_fillFrom != value) { _fillFrom = value; Redraw(); } }
    }

    public Flip Flip
    {
        get => _flip;
        set { if (_flip != value) { _flip = value; Redraw(); } }
    }

    /// <summary>With a colour of exactly black it is drawn in greyscale: locked, on cooldown.</summary>
    public bool BlackIsGrey
    {
        get => _blackIsGrey;
        set { if (_blackIsGrey != value) { _blackIsGrey = value; Redraw(); } }
    }

    /// <summary>Sets the size to the picture's native size.</summary>
    public void UseOwnSize()
    {
        if (Find() is not { } picture)
            return;
        var size = SizeOf(picture);
        (Width, Height) = ((int)MathF.Ceiling(size.X), (int)MathF.Ceiling(size.Y));
    }

    void Changed()
    {
        _version = -1;
        Redraw();
    }

    Picture? Find()
    {
        if (_atlas is not { } atlas || _name.Length == 0)
            return null;
        if (_version == atlas.Version)
            return _picture;
        _version = atlas.Version;
        _picture = atlas.Find(_name);
        if (_picture is null)
            Log.Warn($"There is no picture \"{_name}\" in the atlas \"{atlas.Name}\".");
        else if (atlas.Texture is { } texture)
            _part = SpritePieces.PartOf(texture, _picture);
        return _picture;
    }

    Vector2 SizeOf(Picture picture) => new(
        picture.Rect.Width / _atlas!.Scale + picture.Padding.X + picture.Padding.Z,
        picture.Rect.Height / _atlas.Scale + picture.Padding.Y + picture.Padding.W);

    internal override bool MovesWithoutRedraw => true;

    internal override void Draw(Canvas canvas)
    {
        if (Find() is not { } picture || _atlas!.Texture is not { } texture)
            return;
        var color = Shown(Color, _blackIsGrey, out bool grey);
        canvas.Use(texture, grey);
        Rect area = AreaOf(Width, Height);
        if (_form == SpriteForm.Simple && _fill == 1 && _flip == Flip.None && picture.Padding == default)
        {
            canvas.Quad(area.X, area.Y, area.Right, area.Top, _part, color);
            return;
        }
        var pieces = new SpritePieces(canvas, texture, picture, _atlas.Scale, _flip, color);
        // The transparent border that the builder trimmed off the picture.
        if (picture.Padding != default)
        {
            Vector4 padding = picture.Padding;
            Vector2 share = new Vector2(area.Width, area.Height) / SizeOf(picture);
            area = new(area.X + padding.X * share.X, area.Y + padding.W * share.Y,
                area.Width - (padding.X + padding.Z) * share.X, area.Height - (padding.Y + padding.W) * share.Y);
        }
        if (_fillFrom == FillFrom.Clock && _fill < 1)
        {
            pieces.Clock(area, _fill);
            return;
        }
        var filled = _fill < 1 ? Filled(area) : area;
        if (_form == SpriteForm.Sliced)
        {
            // A bar keeps its round ends, however short it is.
            pieces.Sliced(filled);
            return;
        }
        if (_fill < 1)
            pieces.Limit(filled);
        if (_form == SpriteForm.Tiled)
            pieces.Tiled(area);
        else
            pieces.Whole(area);
    }

    Rect Filled(Rect area) => _fillFrom switch
    {
        FillFrom.Left => area with { Width = area.Width * _fill },
        FillFrom.Right => area with { X = area.X + area.Width * (1 - _fill), Width = area.Width * _fill },
        FillFrom.Bottom => area with { Height = area.Height * _fill },
        _ => area with { Y = area.Y + area.Height * (1 - _fill), Height = area.Height * _fill },
    };

    /// <summary>Plain black would hide the picture; it means grey instead.</summary>
    internal static Vector4 Shown(Vector4 color, bool blackIsGrey, out bool grey)
    {
        grey = blackIsGrey && color is { X: 0, Y: 0, Z: 0 };
        return grey ? new(1, 1, 1, color.W) : color;
    }
}
