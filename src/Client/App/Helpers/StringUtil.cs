using System.Text;

namespace Willowgate;

/// Texts letter by letter, with their colour tags: "[ff0000]" begins a colour, "[-]" ends it.
public static class StringUtil
{
    const int TagLength = 8;

    /// As wide as it looks: letters beyond Latin count two.
    public static int TrueLength(string text) => text.Sum(static letter => char.IsAscii(letter) ? 1 : 2);

    public static List<string> SliptWord(string text) => [.. text.Select(static letter => letter.ToString())];

    /// The text without its tags.
    public static string ClearColor(string text) => string.Concat(Letters(text, withTags: false));

    /// One entry a letter, each with the tags that stand before it; tags at the end have an entry of their own.
    public static List<string> SplitColorWord(string text) => [.. Letters(text, withTags: true)];

    static IEnumerable<string> Letters(string text, bool withTags)
    {
        var tags = new StringBuilder();
        for (int at = 0; at < text.Length;)
        {
            int tag = TagAt(text, at);
            if (tag > 0)
            {
                tags.Append(text, at, tag);
                at += tag;
                continue;
            }
            yield return withTags ? $"{tags}{text[at]}" : text[at].ToString();
            tags.Clear();
            at++;
        }
        if (withTags && tags.Length > 0)
            yield return tags.ToString();
    }

    /// Length of the tag that begins there; 0 = none.
    static int TagAt(string text, int at)
    {
        if (text[at] != '[')
            return 0;
        if (string.CompareOrdinal(text, at, "[-]", 0, 3) == 0)
            return 3;
        return at + TagLength <= text.Length && text[at + TagLength - 1] == ']' ? TagLength : 0;
    }
}
