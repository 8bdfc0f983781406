namespace Engine;

/// <summary>Groups all panels below it, such as a window's, in front of all groups of a lower order.</summary>
public sealed class PanelGroup : Component
{
    int _order;

    public int Order
    {
        get => _order;
        set { if (_order != value) { _order = value; Panels.InvalidateOrder(); } }
    }

    /// <summary>In real seconds.</summary>
    internal double ShownAt { get; private set; }

    protected override void OnEnabled()
    {
        ShownAt = Clock.Real;
        Owner.Group = this;
        Panels.InvalidateOrder();
    }

    protected override void OnDisabled()
    {
        Owner.Group = null;
        Panels.InvalidateOrder();
        LastClick.OnClosed(Owner);
    }
}
