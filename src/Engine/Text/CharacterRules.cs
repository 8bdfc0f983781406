namespace Engine;

/// <summary>Character classes for line breaking.</summary>
static class CharacterRules
{
    /// <summary>May not begin a line.</summary>
    const string Closing = "，。！？、；：）》」』】〕〗”’…—·～％℃,.!?;:)]}%>";

    /// <summary>May not end a line.</summary>
    const string Opening = "（《「『【〔〖“‘([{<";

    /// <summary>Full-width characters: Chinese and related scripts.</summary>
    public static bool IsWide(char c) =>
        c >= 0x2e80 && c is not (>= '\ue000' and < '\uf900') && c < 0xffe8 && c is not (>= '\uff61' and <= '\uffdf')
        || char.IsHighSurrogate(c);

    /// <summary>A zero-width character that keeps its neighbours apart.</summary>
    public const char ZeroWidth = '\u200b';

    public static bool IsBlank(char c) => c is ' ' or '\t' or '\u3000';

    /// <summary>Whether a line may end between two characters.</summary>
    public static bool CanBreak(char before, char after) =>
        !IsBlank(after)
        && (IsBlank(before) || ((IsWide(before) || IsWide(after)) && !Closing.Contains(after) && !Opening.Contains(before)));
}
