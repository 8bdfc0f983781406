using System.Numerics;

namespace Engine;

/// Shows a texture or a part of it.
public sealed class Image : Widget
{
    Texture? _texture;
    Vector4 _part = new(0, 0, 1, 1);
    bool _blackIsGrey = true;

    /// None = nothing is drawn.
    public Texture? Texture
    {
        get => _texture;
        set { if (_texture != value) { _texture = value; Redraw(); } }
    }

    /// Left, lower edge, width and height of what is shown, as shares of the whole.
    public Vector4 Part
    {
        get => _part;
        set { if (_part != value) { _part = value; Redraw(); } }
    }

    /// Coloured exactly black it is drawn in greys.
    public bool BlackIsGrey
    {
        get => _blackIsGrey;
        set { if (_blackIsGrey != value) { _blackIsGrey = value; Redraw(); } }
    }

    /// Takes the texture's size, a unit a pixel.
    public void UseOwnSize()
    {
        if (_texture is { } texture)
            (Width, Height) = (Maths.Round(texture.Width * _part.Z), Maths.Round(texture.Height * _part.W));
    }

    internal override bool MovesWhole => true;

    internal override void Draw(Canvas canvas)
    {
        if (_texture is null)
            return;
        var color = Sprite.Shown(Color, _blackIsGrey, out bool grey);
        Rect area = Area;
        canvas.Use(_texture, grey);
        canvas.Quad(area.X, area.Y, area.Right, area.Top, new(_part.X, _part.Y, _part.X + _part.Z, _part.Y + _part.W), color);
    }
}
