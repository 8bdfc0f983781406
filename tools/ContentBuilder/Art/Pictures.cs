using SkiaSharp;

namespace Willowgate.ContentBuilder.Art;

/// Everything flat, one atlas for each kind of use.
static class Pictures
{
    public static void Make(Build build, Tokens tokens, Names names, string list, IEnumerable<string> portraits)
    {
        var icons = new Icons(list, tokens);
        var common = new Sheet("Common");
        Boards.Paint(common, tokens);
        Tiles.Paint(common, tokens);
        Fittings.Paint(common, tokens);
        Sheet items = new("Items"), skills = new("Skills"), main = new("Main"), heads = new("Heads");
        Each(items, icons.Names, icons.Paint);
        Each(skills, icons.Skills, icons.PaintSkill);
        Controls.Paint(main, tokens);
        Heads.Paint(heads, portraits, tokens);
        // Particles show their whole picture, frames are many and need no more than one pixel a unit.
        Sheet effects = new("Effects", trim: false), frames = new("Frames", 1);
        Sparks.Paint(effects, tokens);
        Glints.Paint(frames, tokens);

        foreach (var line in names.Of("words"))
            if (line.Colour == "")
                Letters.Heading(common, line.Name, line.By, tokens);
            else
                Letters.Tag(common, line.Name, line.By, tokens[line.Colour], tokens);
        // All further names lie in one atlas, whatever atlas their pictures come from.
        var known = new Sheet[] { common, main, items, skills, heads }.SelectMany(sheet => sheet.Pictures)
            .DistinctBy(picture => picture.Name).ToDictionary(picture => picture.Name);
        names.Serve("picture", line =>
        {
            if (known.TryGetValue(line.By, out var picture))
                common.Pictures.Add(picture with { Name = line.Name });
            return picture is not null;
        });
        foreach (var sheet in (ReadOnlySpan<Sheet>)[common, items, skills, main, heads, effects, frames])
            Atlas.Write(build, sheet);
    }

    static void Each(Sheet sheet, IEnumerable<string> names, Action<SKCanvas, string, SKRect> paint)
    {
        foreach (string name in names)
            sheet.Paint(name, Icons.Size, Icons.Size, (canvas, box) => paint(canvas, name, box));
    }
}
