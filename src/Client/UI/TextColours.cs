namespace Willowgate;

/// Maps the saturated colours in table and server texts to the game's palette: darker on parchment, lighter on dark backgrounds.
static class TextColours
{
    static readonly (string Written, string OnLight, string OnDark)[] s_all =
    [
        ("09E127 71F336 03FF21 0BFC2D", "#2E8B3D", "#8FE57A"),
        ("FF0000 FF0202 FF2020 FF4040", "#C3342B", "#FF7A68"),
        ("F5E37E F9E617 F6FF02 E8DB0F", "#A06A12", "#FFE27A"),
        ("FF8B02 FE6419 F9BA76", "#B5620E", "#FFB84E"),
        ("0261FF 0F89E8", "#2A62B8", "#7DBBFF"),
        ("EA01FF B845E3", "#9233B4", "#D7A0FF"),
        ("E2E2E2", "#6E6660", "#EEE9DD"),
        ("0BFC2D", "#2E8B3D", "#0BFC2D"), ("00FF00", "#2E8B3D", "#00FF00"), ("5EFB19", "#2E8B3D", "#5EFB19"),
        ("FA1920", "#C3342B", "#FA1920"), ("FE6419", "#B5620E", "#FE6419"), ("32DEF3", "#2A72B0", "#32DEF3"),
    ];

    public static void Set()
    {
        foreach (var (written, onLight, onDark) in s_all)
            foreach (string colour in written.Split(' '))
                Markup.Shade(colour, Maths.Color(onLight), Maths.Color(onDark));
    }
}
