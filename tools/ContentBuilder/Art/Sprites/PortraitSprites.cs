using SkiaSharp;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art;

/// <summary>Portraits on a round background.</summary>
static class PortraitSprites
{
    public static void Paint(Sheet sheet, IEnumerable<string> portraits, Tokens t)
    {
        uint sky = t["sky"];
        foreach (string file in portraits)
            sheet.Paint(Path.GetFileNameWithoutExtension(file), 120, 120, (c, r) => c.Within(r, 60, () =>
            {
                using var face = SKImage.FromEncodedData(file);
                c.DrawRect(r, Down(0, 120, Tint.Mix(sky, White, .45f), sky, Tint.Mix(sky, t["ink"], .45f)));
                c.DrawImage(face, r, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            }));
    }
}
