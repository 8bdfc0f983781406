using System.Numerics;

namespace Engine;

/// <summary>Cuts a picture of an atlas into the quads that make a sprite.</summary>
ref struct SpritePieces
{
    readonly Canvas _canvas;
    readonly Vector4 _color, _border;
    readonly Vector2 _pixel;       // of the texture, as a fraction of it
    readonly Vector4 _part;
    readonly float _scale;
    readonly bool _across, _over;
    Rect _limit;
    bool _limited;

    public SpritePieces(Canvas canvas, Texture texture, Picture picture, float scale, Flip flip, Vector4 color)
    {
        _canvas = canvas;
        _scale = scale;
        _color = color;
        _border = picture.Border;
        (_across, _over) = (flip is Flip.Across or Flip.Both, flip is Flip.Over or Flip.Both);
        _pixel = new(1f / texture.Width, 1f / texture.Height);
        _part = PartOf(texture, picture);
        if (_across)
        {
            (_part.X, _part.Z) = (_part.Z, _part.X);
            (_border.X, _border.Z) = (_border.Z, _border.X);
        }
        if (_over)
        {
            (_part.Y, _part.W) = (_part.W, _part.Y);
            (_border.Y, _border.W) = (_border.W, _border.Y);
        }
    }

    /// <summary>Left, lower edge, right, upper edge of a picture, as fractions of its texture.</summary>
    public static Vector4 PartOf(Texture texture, Picture picture)
    {
        Rect rect = picture.Rect;
        return new(rect.X / texture.Width, 1 - rect.Top / texture.Height, rect.Right / texture.Width, 1 - rect.Y / texture.Height);
    }

    /// <summary>Only what lies inside is drawn; as many quads as before, so that a bar can change in place.</summary>
    public void Limit(Rect area) => (_limit, _limited) = (area, true);

    public readonly void Whole(Rect area) => Piece(area.X, area.Y, area.Right, area.Top, _part);

    /// <summary>Nine-slice drawing, with the same number of quads at every size.</summary>
    public readonly void Sliced(Rect area)
    {
        Span<float> x = stackalloc float[4], y = stackalloc float[4], u = stackalloc float[6], v = stackalloc float[6];
        Cut(area.X, area.Width, _border.X, _border.Z, _part.X, _part.Z, _pixel.X * _scale, x, u);
        Cut(area.Y, area.Height, _border.W, _border.Y, _part.Y, _part.W, _pixel.Y * _scale, y, v);
        for (int row = 0; row < 3; row++)
            for (int column = 0; column < 3; column++)
                if (HasPiece(column, _border.X, _border.Z) && HasPiece(row, _border.W, _border.Y))
                    Piece(x[column], y[row], x[column + 1], y[row + 1],
                        new(u[column * 2], v[row * 2], u[column * 2 + 1], v[row * 2 + 1]));
    }

    static bool HasPiece(int place, float low, float high) => place == 1 || (place == 0 ? low : high) > 0;

    /// <summary>Four edges on the screen, and beginning and end of each of the three pieces in the texture.</summary>
    static void Cut(float start, float size, float low, float high, float from, float to, float unit, Span<float> at, Span<float> part)
    {
        float direction = to < from ? -unit : unit;
        part[0] = from;
        part[1] = from + low * direction;
        part[4] = to - high * direction;
        part[5] = to;
        // The corners shrink when the widget is too small for them.
        float share = low + high > size ? size / (low + high) : 1;
        at[0] = start;
        at[1] = start + low * share;
        at[2] = start + size - high * share;
        at[3] = start + size;
        // A middle smaller than the picture's is cut, not squeezed; without corners it is the whole picture.
        part[2] = part[1];
        float middle = (at[2] - at[1]) * direction;
        part[3] = low + high > 0 && Math.Abs(middle) < Math.Abs(part[4] - part[1]) ? part[1] + middle : part[4];
    }

    public readonly void Tiled(Rect area)
    {
        float width = Math.Abs(_part.Z - _part.X) / (_pixel.X * _scale), height = Math.Abs(_part.W - _part.Y) / (_pixel.Y * _scale);
        if (width < 1 || height < 1)
            return;
        // Half a pixel less on each side: neighbouring pictures in the texture must not bleed in between the tiles.
        Vector4 inset = new Vector4(_pixel.X, _pixel.Y, -_pixel.X, -_pixel.Y) / 2
            * new Vector4(_across ? -1 : 1, _over ? -1 : 1, _across ? -1 : 1, _over ? -1 : 1);
        Vector4 part = _part + inset;
        for (float top = area.Top; top > area.Y; top -= height)
            for (float left = area.X; left < area.Right; left += width)
            {
                float x = Math.Min((area.Right - left) / width, 1), y = Math.Min((top - area.Y) / height, 1);
                Piece(left, top - height * y, left + width * x, top,
                    new(part.X, part.W + (part.Y - part.W) * y, part.X + (part.Z - part.X) * x, part.W));
            }
    }

    /// <summary>A radial fill, clockwise from 12 o'clock. Always five triangles: up to the first corner, three sides, the rest.</summary>
    public readonly void Clock(Rect area, float share)
    {
        ReadOnlySpan<float> corners = [0, 1 / 8f, 3 / 8f, 5 / 8f, 7 / 8f, 1];
        var middle = new Vector2(0.5f);
        for (int i = 0; i < corners.Length - 1; i++)
        {
            Vector2 from = Edge(Math.Min(corners[i], share)), to = Edge(Math.Min(corners[i + 1], share));
            _canvas.Triangle(On(area, middle), On(area, from), On(area, to), In(middle), In(from), In(to), _color);
        }
    }

    /// <summary>The point of the unit square's edge at that fraction of a turn.</summary>
    static Vector2 Edge(float turn)
    {
        var (sine, cosine) = MathF.SinCos(turn * MathF.Tau);
        return new Vector2(sine, cosine) / Math.Max(Math.Abs(sine), Math.Abs(cosine)) / 2 + new Vector2(0.5f);
    }

    static Vector2 On(Rect area, Vector2 share) => new(area.X + area.Width * share.X, area.Y + area.Height * share.Y);
    readonly Vector2 In(Vector2 share) => new(_part.X + (_part.Z - _part.X) * share.X, _part.Y + (_part.W - _part.Y) * share.Y);

    readonly void Piece(float left, float bottom, float right, float top, Vector4 part)
    {
        if (_limited)
        {
            float fromX = Share(left, right, _limit.X), toX = Share(left, right, _limit.Right);
            float fromY = Share(bottom, top, _limit.Y), toY = Share(bottom, top, _limit.Top);
            (left, right) = (left + (right - left) * fromX, left + (right - left) * toX);
            (bottom, top) = (bottom + (top - bottom) * fromY, bottom + (top - bottom) * toY);
            part = new(part.X + (part.Z - part.X) * fromX, part.Y + (part.W - part.Y) * fromY,
                part.X + (part.Z - part.X) * toX, part.Y + (part.W - part.Y) * toY);
        }
        _canvas.Quad(left, bottom, right, top, part, _color);
    }

    static float Share(float from, float to, float at) => Math.Clamp((at - from) / (to - from), 0, 1);
}
