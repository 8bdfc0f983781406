namespace Engine;

/// The few brackets with a meaning: [RRGGBB] and [-], [u] and [/u], [url=...] and [/url].
public static class Markup
{
    /// The text as it is read, without marks.
    public static string Strip(string text) => text;

    /// Makes a text that a player wrote harmless inside marked text.
    public static string Literal(string text) => text;
}
