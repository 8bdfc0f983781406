using System.Numerics;

namespace Engine;

/// Offers what the pointer does to its object as signals.
public sealed class Listener : Component, IPointer
{
    public Signal Click { get; } = new();
    public Signal<bool> Press { get; } = new();
    public Signal<bool> Hover { get; } = new();
    public Signal<bool> Select { get; } = new();
    public Signal DragStart { get; } = new();
    public Signal<Vector2> Drag { get; } = new();
    public Signal DragOut { get; } = new();
    public Signal DragEnd { get; } = new();

    /// Any value that the handlers want to keep with it.
    [Own] public object? Parameter { get; set; }

    bool IPointer.TakesDrags => DragStart.Count + Drag.Count + DragOut.Count + DragEnd.Count > 0;

    void IPointer.OnPointer(in PointerEvent e)
    {
        switch (e.Kind)
        {
            case PointerKind.Click: Click.Raise(Owner); break;
            case PointerKind.Press: Press.Raise(Owner, e.On); break;
            case PointerKind.Hover: Hover.Raise(Owner, e.On); break;
            case PointerKind.Select: Select.Raise(Owner, e.On); break;
            case PointerKind.DragStart: DragStart.Raise(Owner); break;
            case PointerKind.Drag: Drag.Raise(Owner, e.Delta); break;
            case PointerKind.DragOut: DragOut.Raise(Owner); break;
            case PointerKind.DragEnd: DragEnd.Raise(Owner); break;
        }
    }
}
