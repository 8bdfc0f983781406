using System.Runtime.InteropServices;
using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Ground;

/// <summary>Paints earth, water and rock with their borders, pixel by pixel. `pixels` is the size of a scene unit in the picture.</summary>
sealed class SoilPainter(Land land, Vector2 pixels)
{
    // Soil weights are sampled every so many pixels and interpolated between.
    const int Step = 4;
    const int RampSize = 1024;

    /// <summary>The colour from this weight upwards.</summary>
    readonly record struct Band(float From, SKColor Colour);

    readonly (Soil Soil, uint[] Ramp)[] _layers =
    [
        (Soil.Earth, Ramp([new(.417f, land["path.lip"].WithAlpha(150)), new(.5f, land["path.rim"]), new(.548f, land["path"]), new(.82f, land["path.middle"])])),
        (Soil.Water, Ramp([new(.40f, land["shore"].WithAlpha(150)), new(.46f, land["shore"]), new(.51f, land["sand"]), new(.60f, land["shallow"]),
            new(.74f, Brushes.Mix(land["shallow"], land["deep"], .5f)), new(.93f, land["deep"])])),
        (Soil.Rock, Ramp([new(.10f, land["rock"].WithAlpha(50)), new(.28f, land["rock"].WithAlpha(110)), new(.5f, land["rock"])])),
    ];

    public void Paint(SKCanvas canvas, SKRectI area, SoilField soils)
    {
        foreach (var (soil, ramp) in _layers.Where(layer => soils.Has(layer.Soil)))
        {
            using var layer = Layer(soils, soil, ramp, area);
            canvas.DrawBitmap(layer, area.Left, area.Top, SKSamplingOptions.Default);
        }
    }

    SKBitmap Layer(SoilField soils, Soil soil, uint[] ramp, SKRectI area)
    {
        // The samples are aligned to the whole ground, so that tiles join.
        int left = (int)MathF.Floor((float)area.Left / Step), top = (int)MathF.Floor((float)area.Top / Step);
        int columns = (area.Right - 1) / Step - left + 2, rows = (area.Bottom - 1) / Step - top + 2;
        var shares = new float[columns * rows];
        for (int i = 0; i < shares.Length; i++)
            shares[i] = Math.Clamp(soils.Share(soil, new Vector2(left + i % columns, top + i / columns) * Step / pixels), 0, 1) * (RampSize - 1);

        var layer = new SKBitmap(area.Width, area.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        var colours = MemoryMarshal.Cast<byte, uint>(layer.GetPixelSpan());
        var line = new float[columns];
        for (int y = 0; y < area.Height; y++)
        {
            var (row, down) = Math.DivRem(area.Top + y - top * Step, Step);
            for (int column = 0; column < columns; column++)
                line[column] = float.Lerp(shares[row * columns + column], shares[(row + 1) * columns + column], (float)down / Step);
            for (int x = 0; x < area.Width; x++)
            {
                var (column, along) = Math.DivRem(area.Left + x - left * Step, Step);
                colours[y * area.Width + x] = ramp[(int)float.Lerp(line[column], line[column + 1], (float)along / Step)];
            }
        }
        return layer;
    }

    // Premultiplied RGBA for each weight.
    static uint[] Ramp(Band[] bands)
    {
        const float EdgeSoftness = .010f;
        var ramp = new uint[RampSize];
        for (int i = 0; i < RampSize; i++)
        {
            var mixed = Vector4.Zero;
            foreach (var (from, colour) in bands)
            {
                var premultiplied = new Vector4(colour.Red, colour.Green, colour.Blue, 255) * colour.Alpha / 255;
                mixed = Vector4.Lerp(mixed, premultiplied, Math.Clamp(((float)i / RampSize - from) / EdgeSoftness + .5f, 0, 1));
            }
            ramp[i] = (uint)mixed.X | (uint)mixed.Y << 8 | (uint)mixed.Z << 16 | (uint)mixed.W << 24;
        }
        return ramp;
    }
}
