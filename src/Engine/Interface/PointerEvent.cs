using System.Numerics;

namespace Engine;

/// <summary>`Press`, `Select` and `Hover` come in pairs, on and off. `Wheel` has its notches in `Delta.Y`.</summary>
public enum PointerKind { Press, Click, Hover, Select, DragStart, Drag, DragOut, DragEnd, Wheel }

/// <summary>A mouse or touch event on an interface object.</summary>
public readonly record struct PointerEvent(PointerKind Kind, SceneObject Target)
{
    public bool On { get; init; }

    /// <summary>Interface units since the last event; the first drag holds the whole distance from the press.</summary>
    public Vector2 Delta { get; init; }

    /// <summary>Pixels from the lower left corner.</summary>
    public Vector2 Position { get; init; }
}

/// <summary>A component that receives the pointer events of its object.</summary>
public interface IPointer
{
    void OnPointer(in PointerEvent e);

    /// <summary>Whether it consumes drags and the wheel. Otherwise they scroll the enclosing list.</summary>
    bool TakesDrags => false;

    /// <summary>Whether a drag that ends without ever having left the object is a click: the pointer
    /// has only slipped during the press.</summary>
    bool ClicksAfterSlip => false;
}
