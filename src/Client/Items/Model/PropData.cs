namespace Willowgate;

/// <summary>So many of an item in a reward, a cost or an offer. An id without a row has no `def` and no preview.</summary>
public sealed class PropData
{
    Item? _preview;

    public PropData() { }

    public PropData(int propId, int number, int binding, int unused = 0) : this(propId, number, binding != 0) { }

    public PropData(int propId, int number, bool binding = false)
    {
        Set(propId, number, binding);
        if (def is null)
            Log.Error($"{propId}道具不存在");
    }

    public ItemDef? def { get; private set; }
    public int id => def?.m_id ?? 0;
    public int number { get; private set; }

    /// <summary>A second count, such as how many the player owns.</summary>
    public int number0 { get; private set; }
    public bool binding { get; private set; }

    /// <summary>The item that its tip shows.</summary>
    public Item? prop => def is null ? null : _preview ??= new(def.m_id);

    /// <summary>The entries of a table cell, "id,count[,bound];…".</summary>
    public static List<PropData> Parse(string cell) =>
        [.. Cells.Numbers(cell, least: 2).Select(entry => new PropData(entry[0], entry[1], entry.ElementAtOrDefault(2)))];

    public void Set(int propId, int count, bool isBound) => Set(propId, count, number0, isBound);

    public void Set(int propId, int count, int secondCount, bool isBound)
    {
        def = ItemDefManager.GetDataByID(propId);
        _preview = null;
        number = count;
        number0 = secondCount;
        binding = isBound;
    }

    public void UpdateNumber(int count) => number = count;
    public void UpdateNumber0(int count) => number0 = count;
}
