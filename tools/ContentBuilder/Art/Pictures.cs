using SkiaSharp;

namespace Willowgate.ContentBuilder.Art;

/// Everything flat, one atlas for each kind of use.
static class Pictures
{
    /// Answers with what the list of names asks for in vain.
    public static IEnumerable<string> Make(Build build, Tokens tokens, Names names, string list, IEnumerable<string> portraits)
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

        var missing = names.Pictures(common, [common, main, items, skills, heads], tokens).ToList();
        foreach (var sheet in (ReadOnlySpan<Sheet>)[common, items, skills, main, heads, effects, frames])
            Atlas.Write(build, sheet);
        return missing;
    }

    static void Each(Sheet sheet, IEnumerable<string> names, Action<SKCanvas, string, SKRect> paint)
    {
        foreach (string name in names)
            sheet.Paint(name, Icons.Size, Icons.Size, (canvas, box) => paint(canvas, name, box));
    }
}
