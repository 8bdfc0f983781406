using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using SkiaSharp;

namespace Willowgate.ContentBuilder.Art;

/// <summary>Lays the pictures of a sheet side by side in one large picture and lists where each one is.</summary>
static class Atlas
{
    // Neighbours must not bleed into each other when the picture is drawn smaller.
    const int Gap = 8, MaxSide = 8192;

    public static void Write(Build build, Sheet sheet)
    {
        // Identical pictures share one rectangle.
        var kinds = sheet.Pictures.ToLookup(picture => Digest(picture.Image));
        var places = Place([.. kinds.Select(kind => kind.First())], out int width, out int height);
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        foreach (var (picture, at) in places)
            Lay(surface.Canvas, picture.Image, at);
        foreach (var kind in kinds)
            foreach (var picture in kind)
                places[picture] = places[kind.First()];
        using var whole = surface.Snapshot();
        using var pixels = whole.PeekPixels();
        // Atlases are written with every new icon: trying each filter at the usual compression takes several times as long.
        using var png = pixels.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, zLibLevel: 2))!;
        build.Write($"atlases/{sheet.Name}.png", png.AsSpan());
        build.Write($"atlases/{sheet.Name}.xml", Encoding.UTF8.GetBytes(List(sheet, places)));
    }

    // The outermost pixels are extruded into the gap, so that a stretched edge does not fade.
    static void Lay(SKCanvas canvas, SKImage image, SKPointI at)
    {
        using var all = image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, SKSamplingOptions.Default, SKMatrix.CreateTranslation(at.X, at.Y));
        using var paint = new SKPaint { Shader = all, BlendMode = SKBlendMode.Src };
        canvas.DrawRect(SKRect.Create(at.X - Gap / 2, at.Y - Gap / 2, image.Width + Gap, image.Height + Gap), paint);
    }

    static string Digest(SKImage image)
    {
        using var pixels = image.PeekPixels();
        return $"{image.Width} {Convert.ToHexString(SHA256.HashData(pixels.GetPixelSpan()))}";
    }

    // Shelf packing by descending height: pictures of an atlas come in few sizes, so little is wasted.
    static Dictionary<Picture, SKPointI> Place(IReadOnlyList<Picture> pictures, out int width, out int height)
    {
        double area = pictures.Sum(picture => (picture.Image.Width + Gap) * (double)(picture.Image.Height + Gap));
        width = Math.Min(MaxSide, Math.Max(pictures.Max(picture => picture.Image.Width) + Gap, (int)Math.Sqrt(area * 1.05)));
        var places = new Dictionary<Picture, SKPointI>();
        int x = 0, y = 0, row = 0;
        foreach (var picture in pictures.OrderByDescending(picture => picture.Image.Height).ThenByDescending(picture => picture.Image.Width))
        {
            if (x + picture.Image.Width + Gap > width)
                (x, y, row) = (0, y + row, 0);
            places[picture] = new(x + Gap / 2, y + Gap / 2);
            x += picture.Image.Width + Gap;
            row = Math.Max(row, picture.Image.Height + Gap);
        }
        height = y + row;
        return height <= MaxSide ? places : throw new InvalidOperationException($"{pictures.Count} pictures do not fit into one atlas");
    }

    static string List(Sheet sheet, Dictionary<Picture, SKPointI> places)
    {
        var text = new StringBuilder();
        text.Append(CultureInfo.InvariantCulture, $"<atlas scale=\"{sheet.Scale}\">\n");
        foreach (var picture in sheet.Pictures)
        {
            var at = places[picture];
            text.Append(CultureInfo.InvariantCulture,
                $"  <picture name=\"{picture.Name}\" rect=\"{at.X},{at.Y},{picture.Image.Width},{picture.Image.Height}\"");
            Four("border", picture.Cuts);
            Four("padding", picture.Room);
            text.Append("/>\n");
        }
        return text.Append("</atlas>\n").ToString();

        void Four(string name, Edges of)
        {
            if (of != default)
                text.Append(CultureInfo.InvariantCulture, $" {name}=\"{of.Left},{of.Top},{of.Right},{of.Bottom}\"");
        }
    }
}
