namespace Willowgate;

/// Texts of tables and servers name their colours for dark ground. On parchment the same ones are shown darker, so that they can be read.
static class TextColours
{
    static readonly (string Written, string OnLight)[] s_all =
    [
        ("09E127", "#2E8B3D"), ("71F336", "#2E8B3D"), ("03FF21", "#2E8B3D"),
        ("FF0000", "#C3342B"), ("FF0202", "#C3342B"), ("FF2020", "#C3342B"), ("FF4040", "#C3342B"),
        ("F5E37E", "#A06A12"), ("F9E617", "#A06A12"), ("F6FF02", "#A06A12"), ("E8DB0F", "#A06A12"), ("FF8B02", "#B5620E"),
        ("0261FF", "#2A62B8"), ("0F89E8", "#2A72B0"), ("EA01FF", "#9233B4"), ("B845E3", "#9233B4"), ("E2E2E2", "#6E6660"),
    ];

    public static void Set()
    {
        foreach (var (written, onLight) in s_all)
            Markup.Shade(written, Maths.Color(onLight), Maths.Color("#" + written));
    }
}
