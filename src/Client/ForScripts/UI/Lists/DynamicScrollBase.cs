namespace Willowgate;

/// <summary>A long vertical list whose subclass fills the cells, which slide in from the right when the list changes.</summary>
public abstract class DynamicScrollBase : RecyclingList
{
    /// <summary>The cell from which the others are copied.</summary>
    public SceneObject? item;
    public int cellHeight = 60, cellWidth = 700;

    int _count;

    [Own]
    public int DataListCount
    {
        get => _count;
        set
        {
            _count = value;
            if (item is not { } first)
                return;
            Begin(first, value, ResetItemData);
            SlideIn();
        }
    }

    protected override int PerLine => 1;
    protected override float Pitch => cellHeight;
    protected override Vector3 PlaceOf(int index) => new(0, -index * cellHeight, 0);

    /// <summary>Writes an entry into a cell.</summary>
    protected abstract void ResetItemData(SceneObject cell, int index);

    void SlideIn()
    {
        for (int i = 0; i < Cells.Count; i++)
        {
            var place = Cells[i].Position;
            Cells[i].Position = place with { X = AllScale.ResolutionScale * cellWidth };
            var slide = Tween.Begin(Cells[i], TweenOf.Position, place, (i + 2) * 0.1f);
            (slide.Delay, slide.Ease) = (0.1f, Ease.In);
        }
    }
}
