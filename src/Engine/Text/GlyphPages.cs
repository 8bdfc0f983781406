using System.Numerics;

namespace Engine;

/// <summary>A rasterised glyph: its rectangle in a texture, and its offset from the pen in pixels.</summary>
readonly record struct GlyphPicture(Texture? Page, Vector4 Part, GlyphBox Box);

/// <summary>The glyph atlas. Each form of a glyph is rasterised once.</summary>
static class GlyphPages
{
    const int Side = 2048, Gap = 1, WhiteSide = 4, MostPages = 6;

    static readonly Dictionary<ulong, GlyphPicture> s_known = [];
    static readonly List<Texture> s_pages = [];
    static readonly byte[] s_fuller = [.. Enumerable.Range(0, 256).Select(cover => (byte)MathF.Round(255 * MathF.Pow(cover / 255f, 0.6f)))];
    static byte[] s_cover = [], s_pixels = [];
    static int s_x, s_y, s_row;

    public static GlyphPicture Find(GlyphForm form) =>
        s_known.TryGetValue(form.Key, out var known) ? known : s_known[form.Key] = Draw(form);

    static GlyphPicture Draw(GlyphForm form)
    {
        var box = Platform.Glyphs.Draw(form, ref s_cover);
        if (box.Width <= 0 || box.Height <= 0 || box.Width > Side || box.Height > Side)
            return default;
        if (s_x + box.Width > Side)
            (s_x, s_y, s_row) = (0, s_y + s_row + Gap, 0);
        if (s_pages.Count == 0 || s_y + box.Height > Side)
            Open();
        int count = box.Width * box.Height;
        if (s_pixels.Length < count * 4)
            s_pixels = new byte[count * 4];
        // White, with the glyph's coverage as alpha.
        for (int i = 0; i < count; i++)
            s_pixels.AsSpan(i * 4, 4).Fill(form.IsPale ? s_fuller[s_cover[i]] : s_cover[i]);
        var page = s_pages[^1];
        page.Update(s_x, s_y, box.Width, box.Height, s_pixels.AsSpan(0, count * 4));
        const float pixel = 1f / Side;
        var part = new Vector4(s_x, Side - s_y - box.Height, s_x + box.Width, Side - s_y) * pixel;
        s_x += box.Width + Gap;
        s_row = Math.Max(s_row, box.Height);
        return new(page, part, box);
    }

    static void Open()
    {
        var page = Texture.Empty(Side, Side, Filter.Linear);
        s_pages.Add(page);
        Span<byte> white = stackalloc byte[WhiteSide * WhiteSide * 4];
        white.Fill(255);
        page.Update(0, 0, WhiteSide, WhiteSide, white);
        (s_x, s_y, s_row) = (WhiteSide + Gap, 0, WhiteSide);
    }

    /// <summary>A solid white region in the atlas, for underlines.</summary>
    public static GlyphPicture White
    {
        get
        {
            if (s_pages.Count == 0)
                Open();
            const float middle = WhiteSide / 2f / Side;
            return new(s_pages[0], new(middle, 1 - middle, middle, 1 - middle), default);
        }
    }

    /// <summary>Clears the atlas when it is too large; with `all`, always.</summary>
    public static void ClearIfNeeded(bool all)
    {
        if (!all && s_pages.Count <= MostPages)
            return;
        foreach (var page in s_pages)
            page.Destroy();
        s_pages.Clear();
        s_known.Clear();
        Panels.Refill();
    }
}
