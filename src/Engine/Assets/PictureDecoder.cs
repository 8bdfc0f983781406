using SkiaSharp;

namespace Engine;

/// <summary>Turns a PNG or JPEG file into pixels. Any thread may call.</summary>
static class PictureDecoder
{
    public static unsafe byte[] Pixels(byte[] file, SKImageInfo form)
    {
        byte[] pixels = new byte[form.BytesSize];
        fixed (byte* first = pixels)
            Decode(file, form, (nint)first);
        return pixels;
    }

    /// <summary>The pixels, followed by each smaller level down to one pixel. A software driver
    /// would hold up a frame to make those.</summary>
    public static unsafe SKData WithMipmaps(byte[] file, SKImageInfo form)
    {
        List<SKImageInfo> levels = [form];
        while (levels[^1] is { Width: > 1 } or { Height: > 1 })
            levels.Add(form.WithSize(Math.Max(levels[^1].Width / 2, 1), Math.Max(levels[^1].Height / 2, 1)));
        var all = SKData.Create(levels.Sum(static level => level.BytesSize));
        nint at = all.Data;
        // What a broken file lacks stays transparent.
        new Span<byte>((void*)at, form.BytesSize).Clear();
        Decode(file, form, at);
        for (int i = 1; i < levels.Count; i++)
        {
            using var larger = new SKPixmap(levels[i - 1], at);
            at += levels[i - 1].BytesSize;
            using var smaller = new SKPixmap(levels[i], at);
            larger.ScalePixels(smaller, new SKSamplingOptions(SKFilterMode.Linear));
        }
        return all;
    }

    static void Decode(byte[] file, SKImageInfo form, nint into)
    {
        using var codec = SKCodec.Create(new SKMemoryStream(file));
        codec.GetPixels(form, into);
    }
}
