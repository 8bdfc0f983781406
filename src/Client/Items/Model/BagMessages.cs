namespace Willowgate;

static class BagMessages
{
    static ItemManager Bags => ItemManager.instance;

    /// <summary>The answer's `type` is the slot, its `level` the value.</summary>
    public static void OnStoredValue(gs2c_zhuan_sheng answer)
    {
        Bags.GetItem(answer.type)?.LuckValue = (int)answer.level;
        UIEventManager.instance.OnEvent(UIEventEnum.ItemLuckChanged);
    }

    [MessageHandler]
    static void Processergs2c_bag_items(gs2c_bag_items message) => Bags.PackageListInit(message);

    [MessageHandler]
    static void Processergs2c_bag_add_item(gs2c_bag_add_item message)
    {
        if (message.add_item is not { } wire)
            return;
        if (message.type == BagType.Warehouse)
            Bags.AddWhouseItem(new(wire));
        else if ((QuietGain)message.type is QuietGain.Materials or QuietGain.Equipment)
            Bags.Gain(new(wire), isQuiet: true);
        else if (message.type is BagType.Materials or BagType.Equipment)
            Bags.Gain(new(wire), isQuiet: false);
    }

    [MessageHandler]
    static void Processergs2c_bag_delete_items(gs2c_bag_delete_items message) => Bags.RemoveItems(message.type, message.indexs);

    [MessageHandler]
    static void Processergs2c_item_change(gs2c_item_change message)
    {
        if (message.temp == BagType.Warehouse)
            Bags.ChangePackageItem(message.index, message.changes);
        else
            Bags.ChangeItem(message.index, message.temp, message.changes);
    }

    [MessageHandler]
    static void Processergs2c_exchange_bag_item(gs2c_exchange_bag_item message) =>
        Bags.ExchangeItemPos(message.index1, message.index2, message.type);

    [MessageHandler]
    static void Processergs2c_exchang_special_item_res(gs2c_exchang_special_item_res message) =>
        message.items.ForEach(wire => Bags.AddItem(new(wire)));

    [MessageHandler]
    static void Processergs2c_open_bag(gs2c_open_bag message) => Bags.OpenCells(message.type, message.add_grids);

    [MessageHandler]
    static void Processergs2c_item_properity_change(gs2c_item_properity_change message) =>
        EquipMents.instance.FindWornOrCarried(message.id)?.ChangeAttribute(message.change);

    /// <summary>Without an item it is the hero's own blessing.</summary>
    [MessageHandler]
    static void Processergs2c_item_lucky(gs2c_item_lucky message)
    {
        if (message.item_id >= 1)
        {
            EquipMents.instance.GetEquipMentItemByID(message.item_id)?.ItemLuckChangeValue(message);
            return;
        }
        Helpers.PlayerInfo.blessingVal = message.lucky;
        UIEventManager.instance.OnEvent(UIEventEnum.ItemLuckChanged);
    }
}
