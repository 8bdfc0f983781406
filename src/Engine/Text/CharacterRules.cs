namespace Engine;

/// Character classes for line breaking.
static class CharacterRules
{
    /// May not begin a line.
    const string Closing = "，。！？、；：）》」』】〕〗”’…—·～％℃,.!?;:)]}%>";

    /// May not end a line.
    const string Opening = "（《「『【〔〖“‘([{<";

    /// Full-width characters: Chinese and related scripts.
    public static bool IsWide(char c) =>
        c >= 0x2e80 && c is not (>= '\ue000' and < '\uf900') && c < 0xffe8 && c is not (>= '\uff61' and <= '\uffdf')
        || char.IsHighSurrogate(c);

    /// A zero-width character that keeps its neighbours apart.
    public const char ZeroWidth = '\u200b';

    public static bool IsBlank(char c) => c is ' ' or '\t' or '\u3000';

    /// Whether a line may end between two characters.
    public static bool CanBreak(char before, char after) =>
        !IsBlank(after)
        && (IsBlank(before) || ((IsWide(before) || IsWide(after)) && !Closing.Contains(after) && !Opening.Contains(before)));
}
