using SkiaSharp;

namespace Willowgate.ContentBuilder.Art;

/// <summary>Paints all sprites, one atlas for each kind of use.</summary>
static class Pictures
{
    static readonly string[] s_code = ["Art", "Art/Sprites"];

    public static void Make(Build build, Names names)
    {
        string[] tokens = Tokens.Files(build.Source);
        string[] icons = FeatureFiles.In(Path.Combine(build.Source, "art", "icons"));
        string[] portraits = FeatureFiles.In(Path.Combine(build.Target, "pictures", "portraits"), "*.png");
        build.Once("art/pictures", [.. tokens, .. names.Files, .. icons, .. portraits, .. TextSprites.Families],
            () => PaintInterface(build, Tokens.Read(tokens), names, icons, portraits), s_code);
        build.Once("art/effects", [tokens[0]], () => PaintEffects(build, Tokens.Read(tokens[0])), s_code);
        ActivityPictures.Make(build, tokens, icons);
    }

    static void PaintInterface(Build build, Tokens tokens, Names names, string[] iconLists, string[] portraits)
    {
        var icons = new Icons(iconLists, tokens);
        Sheet common = new("Common"), items = new("Items"), skills = new("Skills"), main = new("Main"), heads = new("Heads");
        PanelSprites.Paint(common, tokens);
        ButtonSprites.Paint(common, tokens);
        WidgetSprites.Paint(common, tokens);
        PaintIcons(items, icons.Names, icons.Paint);
        PaintIcons(skills, icons.Skills, icons.PaintSkill);
        HudSprites.Paint(main, tokens);
        PortraitSprites.Paint(heads, portraits, tokens);
        foreach (var alias in names.Of("words"))
            if (alias.Colour == "")
                TextSprites.Heading(common, alias.Name, alias.Target, tokens);
            else
                TextSprites.Tag(common, alias.Name, alias.Target, ColourOf(alias), tokens);
        foreach (var alias in names.Of("emblem"))
            TextSprites.Emblem(common, alias.Name, alias.Target, ColourOf(alias), tokens);

        // All aliases lie in one atlas, whatever atlas their pictures come from.
        Sheet[] sheets = [common, main, items, skills, heads];
        var known = sheets.SelectMany(sheet => sheet.Pictures).DistinctBy(picture => picture.Name).ToDictionary(picture => picture.Name);
        names.Resolve("picture", alias =>
        {
            if (known.TryGetValue(alias.Target, out var picture))
                common.Pictures.Add(picture with { Name = alias.Name });
            return picture is not null;
        });
        foreach (var sheet in sheets)
            Atlas.Write(build, sheet);
        Atlas.Write(build, PaintEmoji(icons));

        uint ColourOf(Names.Alias alias) => FeatureFiles.At(alias.Place, () => tokens[alias.Colour]);
    }

    // A label replaces every name of its symbol atlas, so the emoji have an atlas of their own: the icon "emoji.7" is "@7@" there.
    // They are as high as the letters beside them, so they fill the margin that icons keep free.
    static Sheet PaintEmoji(Icons icons)
    {
        const string Prefix = "emoji.";
        const float Margin = 0.11f * Icons.Size;
        Sheet emoji = new("Emoji", 1, trim: false);
        foreach (string name in icons.Names.Where(name => name.StartsWith(Prefix, StringComparison.Ordinal)))
            emoji.Paint($"@{name[Prefix.Length..]}@", Icons.Size, Icons.Size, (canvas, box) => icons.Paint(canvas, name, SKRect.Inflate(box, Margin, Margin)));
        return emoji;
    }

    // Particles show their whole picture; frames are many and need no more than one pixel per unit.
    static void PaintEffects(Build build, Tokens tokens)
    {
        Sheet effects = new("Effects", trim: false), frames = new("Frames", 1);
        ParticleSprites.Paint(effects, tokens);
        QualityFrames.Paint(frames, tokens);
        Atlas.Write(build, effects);
        Atlas.Write(build, frames);
    }

    static void PaintIcons(Sheet sheet, IEnumerable<string> names, Action<SKCanvas, string, SKRect> paint)
    {
        foreach (string name in names)
            sheet.Paint(name, Icons.Size, Icons.Size, (canvas, box) => paint(canvas, name, box));
    }
}
