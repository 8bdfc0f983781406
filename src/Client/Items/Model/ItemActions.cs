namespace Willowgate;

/// <summary>Sends every request about a bag item. The item is found again by its instance id at that moment, because a sort or a gift may
/// have moved it while the player was being asked; for an item that is gone nothing is sent.</summary>
public sealed class ItemActions : RoleStore<ItemActions>
{
    public const int QuickSlots = 5;

    const int OffTheQuickBar = -1, OnTheGround = -2, ScrollArrived = 1;
    const int BagFullText = 70034, WarehouseFullText = 70382, NoQuickItemText = 80093;

    /// <summary>A script panel shows the warehouse of a role that is for sale: nothing can be taken out.</summary>
    public bool IsViewingRoleForSale { get; set; }

    /// <summary>The scroll that was used last.</summary>
    Item? _scroll;

    /// <summary>The request of the scroll that was used last.</summary>
    IMessage? _journey;

    /// <summary>The slot of the scroll whose journey is under way, or its last one when a sort has
    /// merged it away; -1 without a scroll.</summary>
    public static int m_packagePos => instance._scroll is { } scroll ? (Bags.GetPackageItemByID(scroll.ID) ?? scroll).PackagePos : -1;

    static ItemManager Bags => ItemManager.instance;

    public static bool IsScroll(Item item) =>
        item is { GetItemType: ITEM_TYPE.EXPEND_ITEM, detailtype: (int)ITEM_DETAIL_TYPE.TransferReel };

    /// <summary>A random scroll only leads to another place of this map.</summary>
    public static bool LeavesMap(Item item) => IsScroll(item) && item.Param1 != 0;

    /// <summary>One scroll at a time: the second request of a journey must name the scroll that began
    /// it. False when nothing was sent.</summary>
    public static bool Use(Item item, int count = 1) => Send(item, now =>
    {
        var request = new c2gs_use_item { index = now.PackagePos, num = Math.Min(count, now.Number) };
        if (!IsScroll(now))
            return request;
        if (SceneHelper.bIsChangeScene || SentRequests.IsBlocked(static sent => sent == instance._journey))
            return null;
        (instance._scroll, instance._journey) = (now, request);
        return request;
    });

    public static void Equip(Item item) => Send(item, now => new c2gs_equip_item { index = now.PackagePos, part = now.Equipment });

    public static void Unequip(Item item)
    {
        if (EquipMents.instance.GetEquipMent((EquipPart)item.Equipment) is { } slot && slot.m_Item?.ID == item.ID
            && GatewayClient.Inst.Send(new c2gs_unequip_item { part = item.Equipment }))
            slot.IsTakenOff = true;
    }

    public static void Sell(Item item, int count) =>
        Send(item, now => new c2gs_bag_sell_items { sell_infos = { Entry(now, Math.Min(count, now.Number)) } });

    public static void Sell(IEnumerable<Item> items)
    {
        var request = new c2gs_bag_sell_items();
        SendWith(request, request.sell_infos, items);
    }

    public static void Decompose(IEnumerable<Item> items)
    {
        var request = new c2gs_equip_decompose();
        SendWith(request, request.index, items);
    }

    public static void Split(Item item, int count) =>
        Send(item, now =>
            now.Number < 2 ? null : new c2gs_split_item_to_bag { index = now.PackagePos, count = Math.Min(count, now.Number - 1) });

    public static void AskStoredValue(Item item) => NpcOperations.Send(NpcOperation.AskStoredValue, item.PackagePos);

    public static void Sort(int bagType) => GatewayClient.Inst.Send(new c2gs_bag_sort { type = bagType });

    /// <summary>To another slot of its bag; what lies there takes its place.</summary>
    public static void Move(Item item, int slot) =>
        Send(item, now =>
            now.PackagePos == slot ? null : new c2gs_exchange_bag_item { index1 = now.PackagePos, index2 = slot, type = BagType.Of(now) });

    public static void ThrowAway(Item item) => Send(item, now => Special(now, now.PackagePos, OnTheGround));

    public static void TakeOffQuickBar(Item item) => Send(item, now => Special(now, now.PackagePos, OffTheQuickBar));

    public static void PutOnQuickBar(Item item, int index)
    {
        if (item.CanQuickUse == 1)
            Send(item, now => Special(now, Helpers.MaxPackage + index, now.PackagePos));
        else
            UIMessageNew.AddString(Helpers.Language(NoQuickItemText));
    }

    /// <summary>Into the first free slot.</summary>
    public static void PutOnQuickBar(Item item)
    {
        int free = Enumerable.Range(0, QuickSlots).FirstOrDefault(index => Bags.GetItem(Helpers.MaxPackage + index) is null, -1);
        if (free >= 0)
            PutOnQuickBar(item, free);
        else
            UIMessageNew.AddString("快捷栏已满");
    }

    public static void Store(Item item)
    {
        if (Bags.WarehouseItems.Count >= Bags.CurBoxNum)
            UIMessageNew.AddString(Helpers.Language(WarehouseFullText));
        else
            Send(item, now => new c2gs_bag_to_warehouse { index = now.PackagePos, type = BagType.Of(now) });
    }

    public static void TakeOut(Item item)
    {
        if (instance.IsViewingRoleForSale)
            return;
        if (Bags.ItemCount(item.GetItemType) >= Bags.CurGridNum)
            UIMessageNew.AddString(Helpers.Language(BagFullText));
        else if (Bags.WarehouseItems.FirstOrDefault(stored => stored.ID == item.ID) is { } now)
            GatewayClient.Inst.Send(new c2gs_warehouse_to_bag { index = now.PackagePos, type = BagType.Of(now) });
    }

    /// <summary>The second request for a scroll, which tells the server that the map is loaded.</summary>
    internal static IMessage ConfirmScroll(MapTarget target) => new c2gs_use_item { index = m_packagePos, type = ScrollArrived, num = 1 };

    static c2gs_exchang_special_item Special(Item item, int slot, int other) =>
        new() { exchange = slot, exchanged = other, type = BagType.Of(item) };

    static sell_item_info Entry(Item item, int count) => new() { index = item.PackagePos, num = count, type = BagType.Of(item) };

    /// <summary>Another one may lie in its place at the server. What was moved as the connection was lost is
    /// known only after the reconnect.</summary>
    internal static bool IsBeingMoved(Item item) => ClientSession.IsRestoring || SentRequests.IsDue(MovesOf(item));

    /// <summary>Where it lies now; null while it is being moved, and the player is told.</summary>
    static Item? Find(Item item) => Bags.GetPackageItemByID(item.ID) is { } now && !SentRequests.IsBlocked(MovesOf(now)) ? now : null;

    static Predicate<IMessage> MovesOf(Item item)
    {
        var (type, slot) = (BagType.Of(item), item.PackagePos);
        return sent => ItemBag.IsCell(slot) && sent switch
        {
            c2gs_bag_sort sort => sort.type == type,
            c2gs_exchange_bag_item move => move.type == type && (move.index1 == slot || move.index2 == slot),
            c2gs_exchang_special_item move => move.type == type && (move.exchange == slot || move.exchanged == slot),
            // What was worn takes its place.
            c2gs_equip_item wear => type == BagType.Equipment && wear.index == slot,
            _ => false,
        };
    }

    static bool Send(Item item, Func<Item, IMessage?> request) =>
        Find(item) is { } now && request(now) is { } message && GatewayClient.Inst.Send(message);

    static void SendWith(IMessage request, List<sell_item_info> entries, IEnumerable<Item> items)
    {
        foreach (var item in items)
            if (Find(item) is { } now)
                entries.Add(Entry(now, now.Number));
        if (entries.Count > 0)
            GatewayClient.Inst.Send(request);
    }
}
