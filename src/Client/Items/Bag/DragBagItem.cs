namespace Willowgate;

/// <summary>Drags on a cell of the bag or the quick bar, and on the bag's ground. A drag from an item
/// carries it; any other swipes the page.</summary>
public sealed class DragBagItem : Component, IPointer
{
    const int BoundWarningText = 31000409;

    static readonly List<Box> s_hits = [];

    Item? _carried;
    SceneObject? _icon;

    internal bool IsCarrying => _carried is not null;

    bool IPointer.TakesDrags => true;

    /// <summary>In the bag, a drag that carries nothing turns the page.</summary>
    bool IPointer.ClicksAfterSlip => _carried is not null || Owner.Get<PressQuickButton>() is not null;

    protected override void OnDisabled() => EndCarrying();

    void IPointer.OnPointer(in PointerEvent e)
    {
        switch (e.Kind)
        {
            case PointerKind.Press:
                EventDeleManager.instance.mainPlayerItemPressEvent?.Invoke(Owner, e.On);
                break;
            case PointerKind.DragStart:
                OnDragStart();
                break;
            case PointerKind.Drag when _icon is not null:
                _icon.WorldPosition = Ui.ToWorld(e.Position);
                break;
            case PointerKind.Drag when Owner.Above<characterEquipPanel>() is not null:
                EventDeleManager.instance.objItemDragPosEvent?.Invoke(Owner, e.Delta);
                break;
            case PointerKind.DragEnd when _carried is { } item:
                EndCarrying();
                // Cancelled when the window loses the focus.
                if (Ui.Touch.Phase != TouchPhase.Cancelled)
                    OnDragDropRelease(item, TargetAt(e.Position));
                break;
            case PointerKind.Wheel:
                Owner.Above<characterEquipPanel>()?.TurnPage(-Math.Sign(e.Delta.Y));
                break;
        }
    }

    /// <summary>Null over the world, and over the shade behind a window.</summary>
    static SceneObject? TargetAt(Vector2 screenPoint)
    {
        s_hits.Clear();
        Ui.Hits(screenPoint, ~0, s_hits);
        return s_hits is [{ Owner: { Name: not "shade" } top }, ..] ? top : null;
    }

    static async void ThrowAway(Item item)
    {
        if (Helpers.PlayerInfo.m_bInSafeArea)
            UIMessageNew.AddString("安全区域内此操作无效");
        else if (item.Bind != 1
            || await IStage.Current.Confirm(ItemUse.Text(BoundWarningText, item.Name), isDestructive: true, confirmsLeft: true))
            ItemActions.ThrowAway(item);
    }

    void OnDragStart()
    {
        if (Owner.Above<ItemCell>() is not { Item: { } item } cell || UIManager.instance.IsShown(nameof(UIGoodsTips)))
            return;
        _carried = item;
        _icon = cell.CloneIcon(Ui.Root!.Owner);
        _icon.Add<PanelGroup>().Order = (int)WindowBand.Banner;
        _icon.Add<Panel>();
    }

    void EndCarrying()
    {
        _icon?.Destroy();
        _icon = null;
        _carried = null;
    }

    void OnDragDropRelease(Item item, SceneObject? target)
    {
        bool isFromQuickBar = !ItemBag.IsCell(item.PackagePos);
        if (target is null)
            ThrowAway(item);
        else if (target.Above<characterWHousePanel>() is not null)
            characterWHouseItem.Store(item);
        else if (target.Above<PressQuickButton>() is { } quick)
        {
            if (isFromQuickBar)
                ItemActions.Move(item, Helpers.MaxPackage + quick.indexPos);
            else
                ItemActions.PutOnQuickBar(item, quick.indexPos);
        }
        else if (isFromQuickBar && target.Above<characterEquipPanel>() is not null)
            ItemActions.TakeOffQuickBar(item);
        else if (target.Above<characterEquipItem>() is { } cell && characterEquipPanel.ShowsSlots
            && cell.Slot < ItemManager.instance.CurGridNum)
            ItemActions.Move(item, cell.Slot);
    }
}
