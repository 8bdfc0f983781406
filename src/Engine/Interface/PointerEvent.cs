using System.Numerics;

namespace Engine;

/// `Press`, `Select` and `Hover` come in pairs, on and off. `Wheel` has its notches in `Delta.Y`.
public enum PointerKind { Press, Click, Hover, Select, DragStart, Drag, DragOut, DragEnd, Wheel }

/// A mouse or touch event on an interface object.
public readonly record struct PointerEvent(PointerKind Kind, SceneObject Target)
{
    public bool On { get; init; }

    /// Interface units since the last event; the first drag holds the whole distance from the press.
    public Vector2 Delta { get; init; }

    /// Pixels from the lower left corner.
    public Vector2 Position { get; init; }
}

/// A component that receives the pointer events of its object.
public interface IPointer
{
    void OnPointer(in PointerEvent e);

    /// Whether it consumes drags and the wheel. Otherwise they scroll the enclosing list.
    bool TakesDrags => false;

    /// Whether a drag that ends without ever having left the object is a click: the pointer has only slipped during the press.
    bool ClicksAfterSlip => false;
}
