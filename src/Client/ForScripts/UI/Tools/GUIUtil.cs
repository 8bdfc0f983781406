namespace Willowgate;

/// <summary>Rectangles and lines for debug displays.</summary>
public static class GUIUtil
{
    /// <summary>Scales around the centre. A horizontal scale of 0 or less counts as 1; a vertical one as the horizontal scale.</summary>
    public static Rect ScaleRect(Rect rect, float scaleX, float scaleY = 0)
    {
        scaleX = scaleX > 0 ? scaleX : 1;
        return GetRectCenter(rect, rect.Width * scaleX, rect.Height * (scaleY > 0 ? scaleY : scaleX));
    }

    /// <summary>A size of 0 or less counts as 1.</summary>
    public static Rect GetRectCenter(Rect rect, float width, float height)
    {
        var size = new Vector2(width > 0 ? width : 1, height > 0 ? height : 1);
        return new(rect.Centre.X - size.X / 2, rect.Centre.Y - size.Y / 2, size.X, size.Y);
    }

    /// <summary>A rotated sprite below the parent; it stays until it is destroyed.</summary>
    public static Sprite DrawLine(SceneObject parent, Vector2 from, Vector2 to, Vector4 colour, int width = 1)
    {
        var way = to - from;
        var owner = new SceneObject("line", parent)
        {
            Position = new((from + to) / 2, 0),
            Angles = new(0, 0, float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)))
        };
        var line = owner.Add<Sprite>();
        line.Atlas = Assets.Load<Atlas>("Common");
        line.Picture = "white";
        line.Color = colour;
        (line.Width, line.Height) = ((int)way.Length(), width);
        return line;
    }
}
