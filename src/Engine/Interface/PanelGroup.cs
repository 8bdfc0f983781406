namespace Engine;

/// Makes all panels below one whole, such as a window: in front of all groups of a lower order.
public sealed class PanelGroup : Component
{
    int _order;

    public int Order
    {
        get => _order;
        set { if (_order != value) { _order = value; Panels.InvalidateOrder(); } }
    }

    protected override void OnEnabled()
    {
        Owner.Group = this;
        Panels.InvalidateOrder();
    }

    protected override void OnDisabled()
    {
        Owner.Group = null;
        Panels.InvalidateOrder();
    }
}
