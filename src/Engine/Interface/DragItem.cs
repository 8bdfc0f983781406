using System.Numerics;

namespace Engine;

/// <summary>An object that can be dragged and dropped on another.</summary>
public class DragItem : Component, IPointer
{
    readonly List<Box> _boxes = [];

    /// <summary>It is being dragged.</summary>
    [Own] public bool IsCarried { get; private set; }

    bool IPointer.TakesDrags => Enabled;

    bool IPointer.ClicksAfterSlip => !IsCarried;

    /// <summary>The drag is about to start. Not calling the base refuses it.</summary>
    protected virtual void OnDragStart()
    {
        IsCarried = true;
        Owner.AllBelow(_boxes);
        _boxes.RemoveAll(static box => !box.Enabled);
        // The pointer must hit what is under the dragged item.
        foreach (var box in _boxes)
            box.Enabled = false;
    }

    /// <summary>Dropped on that object, or on the root; null = it was hidden during the drag, or the window has lost the focus.</summary>
    protected virtual void OnDrop(SceneObject? surface) { }

    protected override void OnDisabled()
    {
        if (IsCarried)
            Drop(null);
        Pointer.Lost(Owner);
    }

    void IPointer.OnPointer(in PointerEvent e)
    {
        switch (e.Kind)
        {
            case PointerKind.DragStart when Enabled:
                OnDragStart();
                break;
            case PointerKind.Drag when IsCarried && Ui.Root is { } root:
                Owner.WorldPosition += new Vector3(e.Delta, 0) * root.Owner.WorldScale;
                break;
            case PointerKind.DragEnd when IsCarried:
                Drop(Ui.Touch.Phase == TouchPhase.Cancelled ? null : Ui.Top(e.Position) ?? Ui.Root?.Owner);
                break;
        }
    }

    void Drop(SceneObject? surface)
    {
        IsCarried = false;
        foreach (var box in _boxes)
            box.Enabled = true;
        _boxes.Clear();
        OnDrop(surface);
    }
}
