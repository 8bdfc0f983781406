using System.Runtime.InteropServices;

namespace Willowgate;

/// <summary>Edits an atlas in memory. Its old pictures and texture are never changed or freed: another atlas may share them.</summary>
public static class AtlasMaker
{
    const int LargestSide = 4096;

    /// <summary>Each picture's edge is repeated this far around it, so that filtering does not mix in its neighbours.</summary>
    const int Margin = 2;

    /// <summary>Cuts transparent borders off new pictures.</summary>
    public static bool atlasTrimming { get; set; } = true;

    /// <summary>Changes nothing: every texture is premultiplied already.</summary>
    public static bool atlasPMA { get; set; }

    /// <summary>A picture with its own pixels. Border and padding are those of `Picture`.</summary>
    public sealed class SpriteEntry(string name, Texture texture, bool isTemporary)
    {
        public string Name => name;
        public Texture tex => texture;

        /// <summary>The texture was made for this entry.</summary>
        public bool temporaryTexture => isTemporary;

        public Rect Rect { get; set; } = new(0, 0, texture.Width, texture.Height);
        public Vector4 Border { get; set; }
        public Vector4 Padding { get; set; }
    }

    /// <summary>Adds a picture, or replaces the one of that name. A texture that was not loaded from a file needs a `name`.</summary>
    public static void AddOrUpdate(Atlas? atlas, Texture? texture, string? name = null)
    {
        if (atlas is null || texture is null)
            return;
        List<SpriteEntry> entries = CreateSprite(texture, name, atlas.Scale) is { } added ? [added] : [];
        ExtractSprites(atlas, entries);
        UpdateAtlas(atlas, entries);
        foreach (var entry in entries.Where(entry => entry.temporaryTexture))
            entry.tex.Destroy();
    }

    /// <summary>A texture without a visible pixel gives no entry. `scale` is that of the atlas they are meant for.</summary>
    public static List<SpriteEntry> CreateSprites(IEnumerable<Texture> textures, float scale = 1) =>
        [.. textures.Select(texture => CreateSprite(texture, null, scale)).OfType<SpriteEntry>()];

    /// <summary>Appends the atlas's pictures that the list lacks. An entry that replaces a picture takes over its border.</summary>
    public static void ExtractSprites(Atlas atlas, List<SpriteEntry> entries)
    {
        if (atlas.Texture is not { } texture)
            return;
        byte[] pixels = texture.Pixels();
        foreach (var picture in atlas.Pictures)
            if (entries.Find(entry => entry.Name == picture.Name) is { } replacement)
                replacement.Border = picture.Border;
            else if (ExtractSprite(picture, pixels, texture.Width, texture.Height) is { } kept)
                entries.Add(kept);
    }

    public static SpriteEntry? ExtractSprite(Atlas atlas, string spriteName) =>
        atlas.Texture is { } texture && atlas.Find(spriteName) is { } picture ? ExtractSprite(picture, texture) : null;

    public static SpriteEntry? ExtractSprite(Picture picture, Texture texture) =>
        ExtractSprite(picture, texture.Pixels(), texture.Width, texture.Height);

    /// <summary>Where the picture runs past the texture, the last row or column is repeated.</summary>
    public static SpriteEntry? ExtractSprite(Picture picture, byte[] pixels, int width, int height)
    {
        var area = picture.Rect with { Width = Math.Min(picture.Rect.Width, width), Height = Math.Min(picture.Rect.Height, height) };
        return area.Width < 1 || area.Height < 1 ? null
            : new(picture.Name, Cut(pixels, width, area), isTemporary: true) { Border = picture.Border, Padding = picture.Padding };
    }

    /// <summary>The atlas then holds exactly these entries. If they do not fit, it stays as it was.</summary>
    public static void UpdateAtlas(Atlas atlas, List<SpriteEntry> entries)
    {
        if (UpdateTexture(atlas, entries))
            ReplaceSprites(atlas, entries);
    }

    /// <summary>Packs the entries into a new texture and gives them their rectangles in it. False when they do not fit.</summary>
    public static bool UpdateTexture(Atlas atlas, List<SpriteEntry> entries)
    {
        if (entries.Count == 0)
        {
            atlas.Texture = null;
            return true;
        }
        List<SpriteEntry> largestFirst = [.. entries.Order(Comparer<SpriteEntry>.Create(Compare))];
        for (int side = 64; side <= LargestSide; side *= 2)
            if (Pack(largestFirst, side) is { } places)
            {
                foreach (var (entry, place) in largestFirst.Zip(places))
                    entry.Rect = place;
                atlas.Texture = Draw(entries, side, (int)places.Max(place => place.Y + place.Height) + Margin);
                return true;
            }
        Log.Error($"{entries.Count} pictures do not fit {LargestSide} x {LargestSide}; the atlas \"{atlas.Name}\" stays as it was");
        return false;
    }

    public static void ReplaceSprites(Atlas atlas, List<SpriteEntry> entries)
    {
        atlas.Pictures.Clear();
        foreach (var entry in entries.OrderBy(entry => entry.Name, StringComparer.Ordinal))
            AddSprite(atlas.Pictures, entry);
        atlas.Changed();
    }

    /// <summary>Replaces the picture of the same name, if there is one.</summary>
    public static Picture AddSprite(List<Picture> pictures, SpriteEntry entry)
    {
        var added = new Picture { Name = entry.Name, Rect = entry.Rect, Border = entry.Border, Padding = entry.Padding };
        pictures.RemoveAll(picture => picture.Name == entry.Name);
        pictures.Add(added);
        return added;
    }

    /// <summary>By area, largest first; a missing entry comes last.</summary>
    public static int Compare(SpriteEntry? a, SpriteEntry? b) =>
        a is null ? 1 : b is null ? -1 : (b.tex.Width * b.tex.Height).CompareTo(a.tex.Width * a.tex.Height);

    static SpriteEntry? CreateSprite(Texture texture, string? name, float scale)
    {
        name ??= Path.GetFileName(texture.Name);
        if (!atlasTrimming)
            return new(name, texture, isTemporary: false);
        byte[] pixels = texture.Pixels();
        if (VisibleArea(pixels, texture.Width) is not { } area)
            return null;
        var padding = new Vector4(area.X, area.Y, texture.Width - area.X - area.Width, texture.Height - area.Y - area.Height);
        return padding == Vector4.Zero ? new(name, texture, isTemporary: false)
            : new(name, Cut(pixels, texture.Width, area), isTemporary: true) { Padding = padding / scale };
    }

    static Rect? VisibleArea(byte[] pixels, int width)
    {
        Vector2 first = new(float.MaxValue), last = new(-1);
        for (int i = 0; i < pixels.Length / 4; i++)
            if (pixels[i * 4 + 3] != 0)
            {
                var at = new Vector2(i % width, i / width);
                (first, last) = (Vector2.Min(first, at), Vector2.Max(last, at));
            }
        return last.X < 0 ? null : new Rect(first.X, first.Y, last.X - first.X + 1, last.Y - first.Y + 1);
    }

    /// <summary>Each entry goes on the lowest shelf that has room for it, else on a new one. Null when the square is too small.</summary>
    static List<Rect>? Pack(List<SpriteEntry> entries, int side)
    {
        List<Shelf> shelves = [];
        List<Rect> places = [];
        foreach (var entry in entries)
        {
            var (width, height) = (entry.tex.Width + 2 * Margin, entry.tex.Height + 2 * Margin);
            var shelf = shelves.Where(shelf => shelf.Height >= height && shelf.Used + width <= side).MinBy(shelf => shelf.Height);
            if (shelf is null)
                shelves.Add(shelf = new(shelves.Sum(shelf => shelf.Height), height));
            if (width > side || shelf.Top + height > side)
                return null;
            places.Add(new(shelf.Used + Margin, shelf.Top + Margin, entry.tex.Width, entry.tex.Height));
            shelf.Used += width;
        }
        return places;
    }

    sealed record Shelf(int Top, int Height)
    {
        public int Used { get; set; }
    }

    static Texture Draw(List<SpriteEntry> entries, int width, int height)
    {
        byte[] pixels = new byte[width * height * 4];
        foreach (var entry in entries)
        {
            var withMargin = new Rect(-Margin, -Margin, entry.tex.Width + 2 * Margin, entry.tex.Height + 2 * Margin);
            int corner = ((int)entry.Rect.Y - Margin) * width + (int)entry.Rect.X - Margin;
            Copy(entry.tex.Pixels(), entry.tex.Width, withMargin, pixels.AsSpan(corner * 4), width);
        }
        var texture = new Texture(width, height);
        texture.SetPixels(pixels);
        return texture;
    }

    static Texture Cut(byte[] from, int fromWidth, Rect area)
    {
        var texture = new Texture((int)area.Width, (int)area.Height);
        byte[] pixels = new byte[texture.Width * texture.Height * 4];
        Copy(from, fromWidth, area, pixels, texture.Width);
        texture.SetPixels(pixels);
        return texture;
    }

    /// <summary>Coordinates outside the source are clamped.</summary>
    static void Copy(ReadOnlySpan<byte> from, int fromWidth, Rect area, Span<byte> to, int toWidth)
    {
        var source = MemoryMarshal.Cast<byte, uint>(from);
        var target = MemoryMarshal.Cast<byte, uint>(to);
        for (int y = 0; y < (int)area.Height; y++)
        {
            var row = source.Slice(Math.Clamp((int)area.Y + y, 0, source.Length / fromWidth - 1) * fromWidth, fromWidth);
            for (int x = 0; x < (int)area.Width; x++)
                target[y * toWidth + x] = row[Math.Clamp((int)area.X + x, 0, fromWidth - 1)];
        }
    }
}
