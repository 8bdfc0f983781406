using SkiaSharp;

namespace Willowgate.ContentBuilder.Art;

/// Everything flat, one atlas for each kind of use.
static class Pictures
{
    public static void Make(Build build, Tokens tokens)
    {
        var icons = new Icons(Path.Combine(build.Source, "art", "icons.txt"), tokens);
        Atlas("Common", sheet =>
        {
            Boards.Paint(sheet, tokens);
            Tiles.Paint(sheet, tokens);
            Fittings.Paint(sheet, tokens);
        });
        Atlas("Items", sheet => Each(sheet, icons.Names, icons.Paint));
        Atlas("Skills", sheet => Each(sheet, icons.Skills, icons.PaintSkill));
        Atlas("Main", sheet => Controls.Paint(sheet, tokens));
        Atlas("Effects", sheet => Sparks.Paint(sheet, tokens));

        void Atlas(string name, Action<Sheet> paint)
        {
            var sheet = new Sheet(name);
            paint(sheet);
            Art.Atlas.Write(build, sheet, []);
        }
    }

    static void Each(Sheet sheet, IEnumerable<string> names, Action<SKCanvas, string, SKRect> paint)
    {
        foreach (string name in names)
            sheet.Paint(name, Icons.Size, Icons.Size, (canvas, box) => paint(canvas, name, box));
    }
}
