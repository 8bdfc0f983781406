using SkiaSharp;

namespace Willowgate.ContentBuilder.Art;

/// <summary>Distances from the edges, in units of the layout.</summary>
readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public static Edges All(float by) => new(by, by, by, by);
}

/// <summary>A picture with its nine-slice border (corners keep their size, edges stretch one way, the middle both) and
/// its trimmed transparent padding.</summary>
sealed record Picture(string Name, SKImage Image, Edges Cuts, Edges Room);

/// <summary>Pictures that are painted for one atlas, in the order in which they were painted.</summary>
sealed class Sheet(string name, float scale = 2, bool trim = true)
{
    public string Name { get; } = name;

    /// <summary>Pixels per layout unit.</summary>
    public float Scale { get; } = scale;
    public List<Picture> Pictures { get; } = [];

    public void Paint(string name, float width, float height, Edges cuts, Action<SKCanvas, SKRect> draw)
    {
        int across = (int)MathF.Ceiling(width * Scale), down = (int)MathF.Ceiling(height * Scale);
        var whole = Draw(across, down, canvas =>
        {
            canvas.Scale(Scale);
            draw(canvas, new(0, 0, width, height));
        });
        if (!trim || cuts != default)
        {
            Pictures.Add(new(name, whole, cuts, default));
            return;
        }
        var seen = Seen(whole);
        Pictures.Add(new(name, Draw(seen.Width, seen.Height, canvas => canvas.DrawImage(whole, -seen.Left, -seen.Top, SKSamplingOptions.Default)), cuts,
            new(seen.Left / Scale, seen.Top / Scale, (across - seen.Right) / Scale, (down - seen.Bottom) / Scale)));
        whole.Dispose();
    }

    static SKImage Draw(int width, int height, Action<SKCanvas> draw)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        draw(surface.Canvas);
        return surface.Snapshot();
    }

    public void Paint(string name, float width, float height, Action<SKCanvas, SKRect> draw) =>
        Paint(name, width, height, default, draw);

    // The bounds of the non-transparent pixels.
    static SKRectI Seen(SKImage image)
    {
        using var pixels = image.PeekPixels();
        var all = pixels.GetPixelSpan<uint>();
        int left = image.Width, top = -1, right = 0, bottom = 0;
        for (int y = 0; y < image.Height; y++)
        {
            var row = all.Slice(y * image.Width, image.Width);
            int first = row.IndexOfAnyExcept(0u);
            if (first < 0)
                continue;
            if (top < 0)
                top = y;
            bottom = y + 1;
            left = Math.Min(left, first);
            right = Math.Max(right, row.LastIndexOfAnyExcept(0u) + 1);
        }
        if (top < 0)
            return new(0, 0, 1, 1);
        // One clear pixel stays, so that the edge is as soft as it was painted.
        return new(Math.Max(0, left - 1), Math.Max(0, top - 1), Math.Min(image.Width, right + 1), Math.Min(image.Height, bottom + 1));
    }
}
