namespace Willowgate.ContentBuilder.Art;

/// Everything flat: one atlas for the parts of windows, one for things, one for skills.
static class Pictures
{
    public static void Make(Build build, Tokens tokens)
    {
        var common = new Sheet("Common");
        Boards.Paint(common, tokens);
        Tiles.Paint(common, tokens);
        Fittings.Paint(common, tokens);
        Atlas.Write(build, common, []);

        var icons = new Icons(Path.Combine(build.Source, "art", "icons.txt"), tokens);
        var items = new Sheet("Items");
        foreach (string name in icons.Names)
            items.Paint(name, Icons.Size, Icons.Size, (c, box) => icons.Paint(c, name, box));
        Atlas.Write(build, items, []);

        var skills = new Sheet("Skills");
        foreach (string name in icons.Skills)
            skills.Paint(name, Icons.Size, Icons.Size, (c, box) => icons.PaintSkill(c, name, box));
        Atlas.Write(build, skills, []);
    }
}
