namespace Willowgate.PracticeServer;

/// <summary>So much of an item or currency: one entry of a cost or a reward. `Bind` is 1 for a bound item.</summary>
public readonly record struct Goods(int Id, int Count = 1, int Bind = 0)
{
    /// <summary>The entries of a table cell, "id,count,bind;id,count".</summary>
    public static Goods[] Parse(string cell) =>
        Array.ConvertAll(Cells.Numbers(cell, least: 2), entry => new Goods(entry[0], entry[1], entry.ElementAtOrDefault(2)));
}
