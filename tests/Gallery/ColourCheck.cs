using Willowgate.ContentBuilder.Art;

namespace Willowgate.Gallery;

/// <summary>Measures the colours of the visible texts: each is a token or a tag of `TextColours`, and can be read on its ground.</summary>
static class ColourCheck
{
    /// <summary>Larger text needs less, and text with an outline can be read on any ground.</summary>
    const float LeastContrast = 4.5f, LeastOfLargeText = 3;
    const int LargeText = 24;

    /// <summary>Pixels beside a line that show its ground.</summary>
    const int Rim = 3;

    /// <summary>The least part of a line that its glyphs fill with their full colour.</summary>
    const float LeastOfGlyphs = 0.02f;

    /// <summary>By so much of each part a glyph's inner pixels may differ from its colour.</summary>
    const float ColourTolerance = 0.03f;

    static readonly Lazy<HashSet<uint>> s_known = new(static () =>
    [
        .. Tokens.Read(Tokens.Files(Path.Combine(Files.Content, "..", "..", "content"))).Colours.Values.Select(static colour => colour & 0xffffff),
        .. TextColours.Written, .. TextColours.Written.SelectMany(static colour => ShadesOf(colour)), 0xffffff,
    ]);

    /// <summary>`pixels` is the picture of what is shown.</summary>
    public static IEnumerable<string> Faults(byte[] pixels) => Faults([.. InTopWindow([.. LayoutCheck.Lines()])], pixels);

    static IEnumerable<string> Faults(List<LayoutCheck.Line> lines, byte[] pixels) =>
        from line in lines
        where !lines.Exists(other => OrderOf(other) > OrderOf(line) && other.Area.Within(line.Area) is { Width: > 0, Height: > 0 })
        let label = line.Label
        where !label.Gradient && label.Owner.Above<Button>() is not { State: ButtonState.Disabled }
        from colour in ColoursOf(label)
        let fault = !colour.IsKnown ? "has a colour of its own"
            : label.Outline.W > 0 || !IsSeen(colour.Shown, line.Area, pixels) ? null
            : Contrast(colour.Shown, GroundOf(line.Area, pixels)) is var contrast
                && contrast < (label.Size < LargeText ? LeastContrast : LeastOfLargeText) ? $"has a contrast of {contrast:0.0}"
            : null
        where fault is not null
        select $"{LayoutCheck.Describe(label.Owner)} {fault}: #{TextColours.Digits(colour.Shown):X6}";

    /// <summary>A dialog or a tip covers and darkens the windows below it.</summary>
    static IEnumerable<LayoutCheck.Line> InTopWindow(List<LayoutCheck.Line> lines)
    {
        int top = lines.Select(OrderOf).Where(static order => order is >= (int)WindowBand.Window and < (int)WindowBand.Notice
            or >= (int)WindowBand.Dialog and < (int)WindowBand.Tips).DefaultIfEmpty().Max();
        var dialog = UiQuery.Visible(Ui.Root!.Owner).LastOrDefault(o => o.Name == "shade" && (o.Above<PanelGroup>()?.Order ?? 0) == top)?.Parent;
        return lines.Where(line => OrderOf(line) > top || (OrderOf(line) == top && (dialog is null || LayoutCheck.IsIn(dialog, line.Label.Owner))));
    }

    static int OrderOf(LayoutCheck.Line line) => line.Label.Owner.Above<PanelGroup>()?.Order ?? 0;

    static IEnumerable<(Vector4 Shown, bool IsKnown)> ColoursOf(Label label)
    {
        var runs = label.Lay().Runs;
        if (runs.Count == 0 || runs[0].At > 0 || runs.Exists(static run => run.Color is null))
            yield return (label.Color, s_known.Value.Contains(TextColours.Digits(label.Color)));
        foreach (uint colour in runs.Select(static run => run.Color).OfType<uint>().Distinct())
            yield return (new(Markup.Shade(colour, label.IsOnDark), 1), s_known.Value.Contains(colour));
    }

    static uint[] ShadesOf(uint colour) =>
        [.. new[] { false, true }.Select(onDark => TextColours.Digits(new(Markup.Shade(colour, onDark), 1)))];

    /// <summary>Whether the text's own colour fills as much of its line as glyphs do: a tip, a page or a shade may cover it.</summary>
    static bool IsSeen(Vector4 text, Rect area, byte[] pixels)
    {
        var (own, all) = (0, 0);
        foreach (var pixel in PixelsOf(area, pixels))
        {
            all++;
            if (Vector4.Abs(pixel - text with { W = 1 }) is { X: < ColourTolerance, Y: < ColourTolerance, Z: < ColourTolerance })
                own++;
        }
        return own > all * LeastOfGlyphs;
    }

    /// <summary>The brightness in the middle of what lies at both ends of the line.</summary>
    static float GroundOf(Rect area, byte[] pixels)
    {
        float rim = Rim * Ui.Root!.UnitsPerPixel;
        float[] around =
        [
            .. PixelsOf(area with { X = area.X - rim, Width = rim }, pixels).Concat(PixelsOf(area with { X = area.Right, Width = rim }, pixels))
                .Select(Brightness).Order(),
        ];
        return around.Length > 0 ? around[around.Length / 2] : 0;
    }

    static IEnumerable<Vector4> PixelsOf(Rect area, byte[] pixels)
    {
        var root = Ui.Root!;
        int left = (int)((area.X - root.View.X) * root.PixelsPerUnit), right = (int)((area.Right - root.View.X) * root.PixelsPerUnit);
        int top = (int)((root.View.Top - area.Top) * root.PixelsPerUnit), low = (int)((root.View.Top - area.Y) * root.PixelsPerUnit);
        for (int y = Math.Max(top, 0); y < Math.Min(low, Screen.Height); y++)
            for (int x = Math.Max(left, 0); x < Math.Min(right, Screen.Width); x++)
                if ((y * Screen.Width + x) * 4 is var at)
                    yield return new Vector4(pixels[at], pixels[at + 1], pixels[at + 2], 255) / 255;
    }

    static float Contrast(Vector4 text, float ground)
    {
        float other = Brightness(text);
        return (Math.Max(other, ground) + 0.05f) / (Math.Min(other, ground) + 0.05f);
    }

    static float Brightness(Vector4 colour) => Linear(colour.X) * 0.2126f + Linear(colour.Y) * 0.7152f + Linear(colour.Z) * 0.0722f;

    static float Linear(float part) => part <= 0.04045f ? part / 12.92f : MathF.Pow((part + 0.055f) / 1.055f, 2.4f);
}
