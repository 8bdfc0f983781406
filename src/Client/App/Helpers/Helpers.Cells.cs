using System.Globalization;

namespace Willowgate;

/// Lists in cells of tables and in messages.
public partial class Helpers
{
    /// The parts between ";", empty ones too.
    public string[] NormalDecode(string cell) => cell.Split(';');

    /// What is no number counts as 0; an empty last part does not count.
    public int[] NormalDecodeToInt(string cell, char between = ',')
    {
        string[] parts = cell.Split(between);
        int count = parts[^1].Length == 0 ? parts.Length - 1 : parts.Length;
        return [.. parts.Take(count).Select(static part => int.TryParse(part, CultureInfo.InvariantCulture, out int number) ? number : 0)];
    }

    /// Entries of a key below 256 and a value: "1,100;2,200". Of two with one key the first counts.
    public IReadOnlyDictionary<byte, int> DecodeToNpcServices(string cell)
    {
        Dictionary<byte, int> services = [];
        foreach (string entry in cell.Split(';'))
            if (entry.Split(',') is [var key, var value, ..]
                && byte.TryParse(key, CultureInfo.InvariantCulture, out byte id) && int.TryParse(value, CultureInfo.InvariantCulture, out int number))
                services.TryAdd(id, number);
        return services;
    }

    /// Cuts at each of the characters.
    public static string[] SplitString(string text, string separators) => text.Split(separators.ToCharArray());
    public static int[] SplitInt(string text, string separators) =>
        [.. SplitString(text, separators).Select(static part => int.Parse(part, CultureInfo.InvariantCulture))];
}
