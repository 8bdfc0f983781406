using System.Text.RegularExpressions;

namespace Willowgate;

/// <summary>Makes what other players write harmless, and masks what the hero may not say.</summary>
public static partial class ChatText
{
    const int LongestText = 600, LongestName = 16, LongestMask = 32;
    const string LinkEnd = "[/url]";

    /// <summary>Colours, emoji, item links and position links stay. Any other link is shown as it was typed.</summary>
    public static string Received(string text)
    {
        int openLinks = 0;
        return LinkTag().Replace(OneLine(text, LongestText), tag =>
        {
            int change = tag.Groups["valid"].Success ? 1 : tag.Value == LinkEnd && openLinks > 0 ? -1 : 0;
            openLinks += change;
            return change == 0 ? Markup.Literal(tag.Value) : tag.Value;
        });
    }

    /// <summary>A name short enough to stand before a text.</summary>
    public static string Name(string name) => OneLine(name, LongestName);

    /// <summary>Cut to a length, never inside a surrogate pair, and with spaces for control characters.</summary>
    public static string OneLine(string text, int longest)
    {
        text = Helpers.Cut(text, longest);
        return string.Create(text.Length, text, static (line, source) =>
        {
            for (int i = 0; i < line.Length; i++)
                line[i] = char.IsControl(source[i]) || source[i] is '\u2028' or '\u2029' ? ' ' : source[i];
        });
    }

    /// <summary>Replaces each keyword by asterisks, but never inside a tag or an emoji code.</summary>
    public static string Mask(string text, IEnumerable<string> keywords)
    {
        // Split keeps what its group has matched, at the odd places.
        string[] pieces = TagOrEmoji().Split(text);
        foreach (string keyword in keywords.Where(keyword => keyword.Length > 0))
            for (int i = 0; i < pieces.Length; i += 2)
                pieces[i] = pieces[i].Replace(keyword, new string('*', Math.Min(keyword.Length, LongestMask)), StringComparison.Ordinal);
        return string.Concat(pieces);
    }

    [GeneratedRegex(@"\[url=(?<valid>(1(,-?[0-9]{1,19}){2}|2(,-?[0-9]{1,10}(\.[0-9]{1,10})?){4})\])?|\[/url\]",
        RegexOptions.ExplicitCapture)]
    private static partial Regex LinkTag();

    [GeneratedRegex(@"(\[(?:url=[-0-9.,]+|/url|[0-9a-fA-F]{6}|-)\]|@[0-9]{1,2}@)")]
    private static partial Regex TagOrEmoji();
}
