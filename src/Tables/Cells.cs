using System.Collections.Concurrent;
using System.Globalization;

namespace Willowgate.Tables;

/// <summary>Cells that hold lists of numbers: entries separated by ";", the numbers of one by ",". Each text is parsed once and cached. An
/// empty entry is skipped; one that is broken is dropped and reported.</summary>
public static class Cells
{
    internal sealed record Parsed(int[][] Entries, bool Broken);

    static readonly ConcurrentDictionary<(string Cell, int Least), Parsed> s_parsed = new();
    static readonly ConcurrentDictionary<string, IReadOnlyDictionary<int, (int, int)>> s_costs = new();

    /// <summary>No item has this id, so nobody holds it.</summary>
    public const int BrokenCostItem = 0;

    /// <summary>The numbers of each entry, at least `least` of them.</summary>
    public static int[][] Numbers(string cell, int least = 1) => Parse(cell, least).Entries;

    /// <summary>What a cost cell asks for: item or currency → count and binding. Entries of one item are added up. A broken entry asks for
    /// `BrokenCostItem`, so that the cost cannot be paid instead of looking lower.</summary>
    public static IReadOnlyDictionary<int, (int count, int bind)> Cost(string cell) =>
        s_costs.GetOrAdd(cell, static cell =>
        {
            var cost = new Dictionary<int, (int, int)>();
            foreach (int[] entry in Numbers(cell, least: 2))
                cost[entry[0]] = (cost.GetValueOrDefault(entry[0]).Item1 + entry[1], entry.Length > 2 ? entry[2] : 0);
            if (Parse(cell, least: 2).Broken)
                cost[BrokenCostItem] = (1, 0);
            return cost;
        });

    internal static Parsed Parse(string? cell, int least) => s_parsed.GetOrAdd((cell ?? "", least), static key =>
    {
        var entries = new List<int[]>();
        bool broken = false;
        foreach (string text in key.Cell.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            if (ParseEntry(text) is { } entry && entry.Length >= key.Least)
                entries.Add(entry);
            else
            {
                broken = true;
                GameTables.Log($"\"{text}\" in the cell \"{key.Cell}\" is left out: {key.Least} or more numbers are expected");
            }
        return new([.. entries], broken);
    });

    static int[]? ParseEntry(string text)
    {
        string[] parts = text.Split(',');
        int[] numbers = new int[parts.Length];
        for (int index = 0; index < parts.Length; index++)
            if (!int.TryParse(parts[index], NumberStyles.Integer, CultureInfo.InvariantCulture, out numbers[index]))
                return null;
        return numbers;
    }
}
