namespace Willowgate;

/// <summary>Chat commands and links in texts.</summary>
[Scripted]
public static class Text
{
    const string LinkStart = "[[url=", LinkEnd = "[/url]]";

    public static string Merge(string symbols, object?[] args) => string.Join(symbols, args);
    public static string Merge(object?[] args) => Merge(",", args);

    /// <summary>"/name:rest" gives the name and the rest; any other text is all rest.</summary>
    public static string[] Split(string value, char split) =>
        value.StartsWith('/') && value[1..].Split(split, 2) is [_, _] pair ? pair : ["", value];

    /// <summary>The first link with its tags; empty if there is none.</summary>
    public static string SplitUrl(string value) =>
        value.IndexOf(LinkStart, StringComparison.Ordinal) is >= 0 and var start && value.IndexOf(']', start) is >= 0 and var caption
            && value.IndexOf(LinkEnd, caption, StringComparison.Ordinal) is >= 0 and var end
            ? value[start..(end + LinkEnd.Length)]
            : "";

    /// <summary>The id of "[[url=kind,id]"; 0 if there is none.</summary>
    public static long SplitID(string value) =>
        value.Split('=', 2) is [_, var link] && link.Split(']')[0].Split(',') is [_, var id, ..] && long.TryParse(id, out long number)
            ? number
            : 0;

    /// <summary>Takes what was inserted into `s1` out of `s0` again, together with any of the tokens that it has completed.</summary>
    public static string TextRegex(string s0, string s1, IReadOnlyList<string> regex)
    {
        if (s0.Length < s1.Length)
            return s1;
        int start = 0, end = 0;
        if (s0.Length > s1.Length && s1.Length > 0)
        {
            start = s0.AsSpan().CommonPrefixLength(s1);
            end = start + s0.Length - s1.Length;
        }
        foreach (string token in regex)
            if (s0.IndexOf(token, StringComparison.Ordinal) is >= 0 and var at && !s1.Contains(token, StringComparison.Ordinal))
                (start, end) = (Math.Min(start, at), Math.Max(end, at + token.Length));
        return end > start ? s0.Remove(start, end - start) : s1;
    }
}
