using System.Globalization;

namespace Willowgate;

/// <summary>Parses lists in table cells and messages.</summary>
public partial class Helpers
{
    /// <summary>Splits at ";" and keeps empty parts.</summary>
    public string[] NormalDecode(string cell) => cell.Split(';');

    /// <summary>A non-numeric part counts as 0; an empty last part is dropped.</summary>
    public int[] NormalDecodeToInt(string cell, char between = ',')
    {
        string[] parts = cell.Split(between);
        int count = parts[^1].Length == 0 ? parts.Length - 1 : parts.Length;
        return [.. parts.Take(count).Select(static part => int.TryParse(part, CultureInfo.InvariantCulture, out int number) ? number : 0)];
    }

    /// <summary>Entries of a key below 256 and a value: "1,100;2,200". For a duplicate key the first entry wins.</summary>
    public IReadOnlyDictionary<byte, int> DecodeToNpcServices(string cell)
    {
        Dictionary<byte, int> services = [];
        foreach (string entry in cell.Split(';'))
            if (entry.Split(',') is [var key, var value, ..]
                && byte.TryParse(key, CultureInfo.InvariantCulture, out byte id)
                && int.TryParse(value, CultureInfo.InvariantCulture, out int number))
                services.TryAdd(id, number);
        return services;
    }

    /// <summary>Splits at each of the characters.</summary>
    public static string[] SplitString(string text, string separators) => text.Split(separators.ToCharArray());
    public static int[] SplitInt(string text, string separators) =>
        [.. SplitString(text, separators).Select(static part => int.Parse(part, CultureInfo.InvariantCulture))];
}
