using System.Numerics;

namespace Engine;

/// <summary>Exposes its object's pointer events as signals.</summary>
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

    /// <summary>Arbitrary user data for the handlers.</summary>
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
