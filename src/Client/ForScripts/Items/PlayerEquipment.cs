namespace Willowgate;

/// <summary>On an item cell: another player's piece, from the record that the server sent.</summary>
public sealed class PlayerEquipment : Component
{
    /// <summary>A marker that moves to the cell that was clicked.</summary>
    [Field] SceneObject? selectedEquip = null;

    [Own] public item_info? info { get; private set; }

    ItemCell Cell => Owner.Get<ItemCell>()!;

    public void Set(item_info? record)
    {
        Reset();
        info = record;
        Cell.Clicked = OnClick;
        if (record is null || ItemDefManager.GetDataByID(record.item_id) is null)
            return;
        Cell.Show(new Item(record));
        Cell.LevelText = record.strong_level >= 1 ? $"+{record.strong_level}" : "";
        EquipIntensifyEffect.instance.CheakAndAddEffect(record.strong_level, Owner, record.id);
    }

    public void Reset()
    {
        Owner.Get<EffectHolder>()?.Remove();
        info = null;
        Cell.Show((Item?)null);
    }

    void OnClick(ItemCell cell)
    {
        selectedEquip?.Active = cell.Item is not null;
        if (cell.Item is not { } item)
            return;
        selectedEquip?.SetParent(Owner);
        selectedEquip?.ResetPose();
        UIManager.instance.OpenUI<UIGoodsTips>().ShowGoodsTips(ShowGoodTipsType.SHOW_OTHER, item, otherPlayerTips: true);
    }
}
