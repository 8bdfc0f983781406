/*
 * Paints earth, paving and water as bitmaps whose colours follow a soil's share at a pixel. Paint
 * goes through the three soils in order, so water covers mortar and mortar covers earth. For a
 * soil that touches the view, Layer samples the shares on a coarse grid, blends them between grid
 * points and asks Colour for the pixel's colour.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Ground;

/// Paints earth, mortar and water with their rims, pixel by pixel, where the cells flow into each other.
sealed class Borders(Land land, Soils soils, float scale, float flat)
{
    // Shares are worked out every so many pixels; between them they are straight.
    const int Step = 4;

    /// From this share on a band has this colour; the first bands let the meadow through.
    readonly record struct Band(float From, SKColor Colour);

    public void Paint(SKCanvas canvas, SKRectI area, View view)
    {
        Paint(Soil.Earth, [new(.417f, land["path.lip"].WithAlpha(150)), new(.5f, land["path.rim"]), new(.548f, land["path"]),
            new(.82f, land["path.middle"])]);
        Paint(Soil.Paving, [new(.5f, land["mortar.rim"]), new(.55f, land["mortar"])]);
        Paint(Soil.Water, [new(.40f, land["shore"].WithAlpha(150)), new(.46f, land["shore"]), new(.51f, land["sand"]), new(.60f, land["shallow"]),
            new(.74f, Brushes.Mix(land["shallow"], land["deep"], .5f)), new(.93f, land["deep"])]);

        void Paint(Soil soil, Band[] bands)
        {
            if (!soils.Touches(soil, view.From, view.To))
                return;
            using var layer = Layer(soil, bands, area);
            canvas.DrawBitmap(layer, area.Left, area.Top, SKSamplingOptions.Default);
        }
    }

    SKBitmap Layer(Soil soil, Band[] bands, SKRectI area)
    {
        // the grid of shares lies on the whole picture, not on this part of it
        int left = (int)MathF.Floor((float)area.Left / Step), top = (int)MathF.Floor((float)area.Top / Step);
        // The last pixel needs a grid point on its far side too, hence the 2. With Left 0 and
        // Right 8, pixel 7 lies at 1.75, between points 1 and 2, and there are 1 - 0 + 2 = 3
        // columns.
        int columns = (area.Right - 1) / Step - left + 2, rows = (area.Bottom - 1) / Step - top + 2;
        var shares = new float[columns * rows];
        // Rows write separate slots, so no lock is needed, but soils.Share is called from several
        // threads at once.
        Parallel.For(0, rows, row =>
        {
            for (int column = 0; column < columns; column++)
                shares[row * columns + column] = soils.Share(soil, new((left + column) * Step / scale, (top + row) * Step / scale / flat));
        });
        var layer = new SKBitmap(area.Width, area.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        nint pixels = layer.GetPixels();
        Parallel.For(0, area.Height, y =>
        {
            Span<SKColor> line = stackalloc SKColor[1];
            int at = y * area.Width;
            float down = (float)(area.Top + y) / Step - top;
            for (int x = 0; x < area.Width; x++)
            {
                float along = (float)(area.Left + x) / Step - left;
                // left and top were rounded down, so along and down are not negative and the casts
                // pick the grid point before the pixel.
                int i = (int)down * columns + (int)along;
                float u = along - (int)along, v = down - (int)down;
                float share = float.Lerp(float.Lerp(shares[i], shares[i + 1], u), float.Lerp(shares[i + columns], shares[i + columns + 1], u), v);
                var colour = Colour(bands, share);
                // Stored low byte first, this gives red, green, blue, alpha, the order of
                // Rgba8888.
                Marshal.WriteInt32(pixels + (at + x) * 4, colour.Red | colour.Green << 8 | colour.Blue << 16 | colour.Alpha << 24);
            }
        });
        return layer;
    }

    static SKColor Colour(Band[] bands, float share)
    {
        const float Soft = .010f;
        // Starting from the first band's own colour at alpha 0 lets its outer edge fade without a
        // tint of another colour.
        var colour = bands[0].Colour.WithAlpha(0);
        foreach (var band in bands)
        {
            // A band comes in over .010 of share around From: for .5, k is 0 at .495, a half at .5
            // and 1 at .505. Bands must be listed by rising From, since a later one covers the
            // earlier.
            float k = Math.Clamp((share - band.From) / Soft + .5f, 0, 1);
            if (k > 0)
                colour = new(Part(colour.Red, band.Colour.Red), Part(colour.Green, band.Colour.Green), Part(colour.Blue, band.Colour.Blue),
                    Part(colour.Alpha, band.Colour.Alpha));

            byte Part(byte from, byte to) => (byte)(from + (to - from) * k);
        }
        return colour;
    }
}
