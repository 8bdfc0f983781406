using SkiaSharp;

namespace Willowgate.ContentBuilder.Art;

/// Distances from the edges, in units of the layout.
readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public static Edges All(float by) => new(by, by, by, by);
}

/// A picture with the cuts by which it stretches: corners keep their size, edges stretch one way, the middle both.
sealed record Picture(string Name, SKImage Image, Edges Cuts);

/// Pictures that are painted for one atlas, in the order in which they were painted.
sealed class Sheet(string name, float scale = 2)
{
    public string Name { get; } = name;

    /// Pixels a unit of the layout.
    public float Scale { get; } = scale;
    public List<Picture> Pictures { get; } = [];

    public void Paint(string name, float width, float height, Edges cuts, Action<SKCanvas, SKRect> draw)
    {
        var size = new SKImageInfo((int)MathF.Ceiling(width * Scale), (int)MathF.Ceiling(height * Scale), SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(size);
        surface.Canvas.Scale(Scale);
        draw(surface.Canvas, new(0, 0, width, height));
        Pictures.Add(new(name, surface.Snapshot(), cuts));
    }

    public void Paint(string name, float width, float height, Action<SKCanvas, SKRect> draw) =>
        Paint(name, width, height, default, draw);
}
