namespace Willowgate;

/// <summary>A long vertical list of recycled rows.</summary>
public sealed class InfiniteScroll : RecyclingList
{
    /// <summary>The row from which the others are copied.</summary>
    public SceneObject? Item;

    /// <summary>The distance from one row to the next.</summary>
    public float ItemHight = 100;

    protected override int PerLine => 1;
    protected override float Pitch => ItemHight;
    protected override Vector3 PlaceOf(int index) => new(0, -ItemHight * index, 0);

    /// <summary>Restarts at the top; `fill` writes an entry into a row.</summary>
    public void InitCellData(int count, Action<SceneObject, int> fill)
    {
        if (Item is { } first)
            Begin(first, count, fill);
    }
}
