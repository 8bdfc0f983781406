namespace Willowgate;

/// <summary>The box as plain widgets.</summary>
public sealed partial class GridBox<T>
{
    static readonly Vector4 s_grey = new(0.5f, 0.5f, 0.5f, 1), s_green = new(0, 1, 0, 1);

    SceneObject? _view;

    /// <summary>Fills the board's object, in place of the default look.</summary>
    public Action<GridBox<T>, SceneObject>? DrawBackground { get; set; }

    /// <summary>Fills a cell's object, with its index and whether it is selected, in place of the default look.</summary>
    public Action<GridBox<T>, SceneObject, int, bool>? DrawGrid { get; set; }

    /// <summary>Draws the box centred on the parent, and again after each click. Call it after changing the entries.</summary>
    public void Draw(SceneObject parent)
    {
        _view.Live()?.Destroy();
        _view = new("GridBox", parent);
        if (DrawBackground is null)
            AddPatch(_view, new(GridWidth * colNum, gridHeight * rowNum), s_grey, depth: 0);
        else
            DrawBackground(this, _view);
        for (int index = 0; index < Math.Min(EntryNum, GridNum); index++)
            DrawCell(parent, index);
    }

    static void AddPatch(SceneObject on, Vector2 size, Vector4 colour, int depth)
    {
        var patch = on.Add<Sprite>();
        patch.Atlas = Assets.Load<Atlas>("Common");
        patch.Picture = "white";
        patch.Color = colour;
        patch.Depth = depth;
        (patch.Width, patch.Height) = ((int)size.X, (int)size.Y);
    }

    void DrawCell(SceneObject parent, int index)
    {
        var cell = new SceneObject($"{index}", _view) { Position = IndexToPivot(index) };
        cell.Add<Box>().Size = new(GridWidth, gridHeight, 0);
        cell.Add<RightClick>().Clicked = () => ClickAndDraw(GridRightClick);
        Ui.Listen(cell).Click.Add(() => ClickAndDraw(GridClick));
        if (DrawGrid is not null)
        {
            DrawGrid(this, cell, index, index == SelectedIndex);
            return;
        }
        if (index == SelectedIndex)
            AddPatch(cell, new(GridWidth, gridHeight), s_green, depth: 1);
        var label = new SceneObject("text", cell).Add<Label>();
        label.Text = $"{_entries[index]}";
        label.Depth = 2;

        void ClickAndDraw(Action<GridBox<T>, int, int, int>? callback)
        {
            Click(index, callback);
            Draw(parent);
        }
    }
}

/// <summary>The interface routes only the left button.</summary>
sealed class RightClick : Component
{
    [Own] public Action? Clicked { get; set; }

    protected override void OnFrame()
    {
        if (Input.WentDown(Mouse.Right) && Ui.Hovered == Owner)
            Clicked?.Invoke();
    }
}
