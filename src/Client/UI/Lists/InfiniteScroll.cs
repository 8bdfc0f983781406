namespace Willowgate;

/// A list of any length over a few rows: those that leave the view come back at its other end with new contents.
public sealed class InfiniteScroll : Component
{
    /// The row from which the others are grown, and their pitch.
    public SceneObject? Item;
    public float ItemHight = 100;

    /// Begins anew at the top; `fill` writes an entry into a row.
    public void InitCellData(int count, Action<SceneObject, int> fill) { }
}
