using System.Numerics;

namespace Engine;

/// <summary>Shows a texture or a part of it.</summary>
public sealed class Image : Widget
{
    const int RimPoints = 48;

    Texture? _texture;
    Vector4 _part = new(0, 0, 1, 1);
    bool _blackIsGrey = true, _isRound;

    /// <summary>None = nothing is drawn.</summary>
    public Texture? Texture
    {
        get => _texture;
        set { if (_texture != value) { _texture = value; Redraw(); } }
    }

    /// <summary>Left, lower edge, width and height of what is shown, as fractions of the whole.</summary>
    public Vector4 Part
    {
        get => _part;
        set { if (_part != value) { _part = value; Redraw(); } }
    }

    /// <summary>With a colour of exactly black it is drawn in greyscale.</summary>
    public bool BlackIsGrey
    {
        get => _blackIsGrey;
        set { if (_blackIsGrey != value) { _blackIsGrey = value; Redraw(); } }
    }

    /// <summary>Only the ellipse within its area is drawn, and of that only what the texture covers.</summary>
    public bool Round
    {
        get => _isRound;
        set { if (_isRound != value) { _isRound = value; Redraw(); } }
    }

    /// <summary>Takes the texture's size, one unit per pixel.</summary>
    public void UseOwnSize()
    {
        if (_texture is { } texture)
            (Width, Height) = (Maths.Round(texture.Width * _part.Z), Maths.Round(texture.Height * _part.W));
    }

    internal override bool MovesWithoutRedraw => true;

    internal override void Draw(Canvas canvas)
    {
        if (_texture is null)
            return;
        var color = Sprite.Shown(Color, _blackIsGrey, out bool grey);
        Rect area = Area;
        canvas.Use(_texture, grey);
        if (_isRound)
            DrawRound(canvas, area, color);
        else
            canvas.Quad(area.X, area.Y, area.Right, area.Top, new(_part.X, _part.Y, _part.X + _part.Z, _part.Y + _part.W), color);
    }

    void DrawRound(Canvas canvas, Rect area, Vector4 color)
    {
        Vector2 corner = new(_part.X, _part.Y), size = new(_part.Z, _part.W), middle = corner + size / 2, from = Rim(0);
        for (int i = 1; i <= RimPoints; i++)
        {
            var to = Rim(i);
            canvas.Triangle(area.Centre, Place(from), Place(to), middle, from, to, color);
            from = to;
        }

        Vector2 Rim(int index)
        {
            var (sine, cosine) = MathF.SinCos(index * MathF.Tau / RimPoints);
            return Vector2.Clamp(middle + new Vector2(sine, cosine) * size / 2, Vector2.Zero, Vector2.One);
        }

        Vector2 Place(Vector2 inTexture) => area.Centre + (inTexture - middle) / size * new Vector2(area.Width, area.Height);
    }
}
