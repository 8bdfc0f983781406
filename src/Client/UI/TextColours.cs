namespace Willowgate;

/// <summary>Maps the saturated colours in table and server texts to the game's palette: darker on
/// parchment, lighter on dark backgrounds.</summary>
static class TextColours
{
    static readonly (string Written, string OnLight, string OnDark)[] s_all =
    [
        ("09E127 71F336 03FF21 0BFC2D 00FF00 5EFB19 04FF16 80FF47 19FF3F 1F7A4A 3C9F85", "#236B2F", "#8FE57A"),
        ("FF0000 FF0202 FF2020 FF4040 FA1920 FF1818 FF2C17 B02818 D71212 DC143C F63924 F63939 FF8A78 CA5350 FD1818", "#AD2E26", "#FF7A68"),
        ("F5E37E F9E617 F6FF02 E8DB0F F6E827 FDEE04 FAD34D FDFA05 FDE144 E3C062", "#7F540E", "#FFE27A"),
        ("FF8B02 FE6419 F9BA76 F8B017 FD7904 FFB018 EFAE23 F4A460", "#8D4C0B", "#FFB84E"),
        ("0261FF 0F89E8 048BFD 2562FE 1F79FF 2A56FD 319AFE", "#275CAC", "#7DBBFF"),
        ("EA01FF B845E3", "#8E32AF", "#D7A0FF"),
        ("E2E2E2 FEDBBB C9CACF 918989", "#635C56", "#EEE9DD"),
        ("32DEF3 04F4FD 32F2FE", "#246196", "#7DD8FF"),
        ("FE08C1 FD04EE FF0BDF", "#A82479", "#FF9ADF"),
        ("FD751B", "#97460C", "#FFB070"),
        ("1BD1FF", "#196386", "#9BE6FF"),
    ];

    static readonly Dictionary<uint, (Vector4 OnLight, Vector4 OnDark)> s_shades =
        (from row in s_all
         from digits in row.Written.Split(' ')
         select (Colour: Convert.ToUInt32(digits, 16), row.OnLight, row.OnDark))
        .ToDictionary(static row => row.Colour, static row => (Maths.Color(row.OnLight), Maths.Color(row.OnDark)));

    /// <summary>The colours that texts may name.</summary>
    public static IReadOnlyCollection<uint> Written => s_shades.Keys;

    public static void Set()
    {
        foreach (var (colour, (onLight, onDark)) in s_shades)
            Markup.Shade($"{colour:X6}", onLight, onDark);
    }

    /// <summary>For a colour that code gives to a whole label.</summary>
    public static Vector4 OnLight(Vector4 written) => s_shades.TryGetValue(Digits(written), out var shades) ? shades.OnLight : written;

    /// <summary>For a colour that code gives to a whole label.</summary>
    public static Vector4 OnDark(Vector4 written) => s_shades.TryGetValue(Digits(written), out var shades) ? shades.OnDark : written;

    internal static uint Digits(Vector4 colour) =>
        (uint)Math.Round(colour.X * 255) << 16 | (uint)Math.Round(colour.Y * 255) << 8 | (uint)Math.Round(colour.Z * 255);
}
