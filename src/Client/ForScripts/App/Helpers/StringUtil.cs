using System.Text;

namespace Willowgate;

/// <summary>Character-level operations on text with colour tags: "[ff0000]" begins a colour, "[-]" ends it.</summary>
[Scripted]
public static class StringUtil
{
    const int TagLength = 8;

    /// <summary>Display width: characters outside ASCII count as two, and so does a question mark, which may replace one.</summary>
    public static int TrueLength(string text) => text.Sum(static letter => char.IsAscii(letter) && letter != '?' ? 1 : 2);

    /// <summary>Pads the end to that display width.</summary>
    public static string AlignLength(string text, int length, char filling) => text + Create(length - TrueLength(text), filling);

    public static string Create(int count, char letter) => new(letter, Math.Max(count, 0));

    public static List<string> SliptWord(string text) => [.. text.Select(static letter => letter.ToString())];

    /// <summary>The text without its tags, and with a space at its end.</summary>
    public static string ClearColor(string text) => string.Concat(Letters($"{text} ", withTags: false));

    /// <summary>One entry per character, each with the tags that precede it. The last is a space,
    /// which takes the tags at the end.</summary>
    public static List<string> SplitColorWord(string text) => [.. Letters($"{text} ", withTags: true)];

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
    }

    /// <summary>Length of the tag that begins there; 0 = none.</summary>
    static int TagAt(string text, int at)
    {
        if (text[at] != '[')
            return 0;
        if (string.CompareOrdinal(text, at, "[-]", 0, 3) == 0)
            return 3;
        return at + TagLength <= text.Length && text[at + TagLength - 1] == ']' ? TagLength : 0;
    }
}
