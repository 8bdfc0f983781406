using SkiaSharp;

namespace Engine;

/// <summary>Finds the fonts for the two faces: those that came with the game, else well-known ones,
/// else any that has Chinese glyphs.</summary>
static class Fonts
{
    const int Chinese = '中';
    static readonly string[] s_language = ["zh-Hans"];

    // `tools/setup` reads these two lists: a machine without any of either gets other fonts.
    static readonly string[] s_body =
        ["Noto Sans CJK SC", "Noto Sans SC", "Source Han Sans SC", "Microsoft YaHei", "PingFang SC", "Hiragino Sans GB",
            "WenQuanYi Micro Hei", "SimHei"];
    static readonly string[] s_title =
        ["Noto Serif CJK SC", "Noto Serif SC", "Source Han Serif SC", "STSong", "Songti SC", "SimSun"];

    /// <summary>Null when the machine has no font at all.</summary>
    public static SKTypeface? Find(Face face)
    {
        string own = Path.Combine(Files.Content, "fonts");
        if (Directory.Exists(own))
            foreach (string file in Directory.GetFiles(own, face == Face.Title ? "title.*" : "body.*"))
                if (SKTypeface.FromFile(file) is { } shipped)
                    return shipped;
        foreach (string family in face == Face.Title ? s_title : s_body)
            if (SKFontManager.Default.MatchFamily(family, SKFontStyle.Bold) is { } installed && Has(installed, Chinese))
                return installed;
        if (For(Chinese) is { } any)
            return any;
        Log.Error("This machine has no font with Chinese characters, so texts stay blank. Install one, such as Noto Sans CJK.");
        return For('a');
    }

    static bool Has(SKTypeface typeface, int character)
    {
        using var font = new SKFont(typeface);
        return font.ContainsGlyph(character);
    }

    /// <summary>Any installed font that has the character.</summary>
    public static SKTypeface? For(int character) =>
        SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, s_language, character);
}
