namespace Willowgate.PracticeServer;

/// <summary>Selling, sorting, moving, splitting and storing items, and buying cells.</summary>
sealed class BagFeature : IServerFeature
{
    internal const string NoItem = "没有这件物品";

    const int FirstCells = 42, CellsPerRow = 7, WarehouseStep = 10, WarehousePrice = 50, WarehouseSizeRow = 23;
    const int ClearsQuickSlot = -1, ThrowsAway = -2;
    /// <summary>In ten-thousandths.</summary>
    internal const int RecycleBonusAttribute = 32;

    const int RecycledReason = 1001, FillerMaterial = 20113, FillerEquipment = 21100;

    public void Register(Server server)
    {
        server.OnDeed<c2gs_bag_sell_items>(Sell);
        server.OnDeed<c2gs_equip_decompose>(static (session, request) => request.index.ForEach(entry => Decompose(session, entry)));
        server.OnDeed<c2gs_bag_sort>(static (session, request) => session.Of<Bag>().Sort(Bag.KindOnWire(request.type)));
        server.Reply<c2gs_exchange_bag_item, gs2c_exchange_bag_item>(Exchange);
        server.OnDeed<c2gs_exchang_special_item>(MoveSpecial);
        server.OnDeed<c2gs_split_item_to_bag>(Split);
        server.OnDeed<c2gs_bag_to_warehouse>(static (session, request) => Transfer(session, Bag.KindOnWire(request.type), request.index));
        server.OnDeed<c2gs_warehouse_to_bag>(static (session, request) => Transfer(session, BagKind.Warehouse, request.index));
        server.Reply<c2gs_open_bag, gs2c_open_bag>(static (session, request) =>
            request.type == 0 ? OpenRow(session) : OpenWarehouseCells(session));
        server.Command("fillbag", "leaves no free cell in the two bags", Fill);
    }

    static item_info? Offered(Session session, sell_item_info entry)
    {
        if (session.Of<Bag>().At(Bag.KindOnWire(entry.type), entry.index) is { } item && entry.num >= 1 && entry.num <= item.count)
            return item;
        session.Tip(NoItem);
        return null;
    }

    static Goods[] YieldOf(item_info item) => Goods.Parse(Equip_recoverDefManager.GetDataByID(item.item_id)?.m_item_id ?? "");

    /// <summary>The recycling bonus is added to the sum of each currency.</summary>
    static void Sell(Session session, c2gs_bag_sell_items request)
    {
        var recycled = new Dictionary<int, long>();
        foreach (var entry in request.sell_infos)
        {
            if (Offered(session, entry) is not { } item || ItemDefManager.GetDataByID(item.item_id) is not { } row)
                continue;
            session.Of<Bag>().SetCount(Bag.KindOnWire(entry.type), item, item.count - entry.num);
            if (YieldOf(item) is [var price, ..] && Purse.IsCurrency(price.Id))
                recycled[price.Id] = recycled.GetValueOrDefault(price.Id) + (long)price.Count * entry.num;
            else if (Purse.IsCurrency(row.m_selltype))
                session.Of<Purse>().Gain(row.m_selltype, (long)row.m_sellprice * entry.num);
        }
        long bonus = session.Of<Progress>().Attributes.GetValueOrDefault(RecycleBonusAttribute);
        foreach (var (currency, sum) in recycled)
            session.Of<Purse>().Gain(currency, sum * (10_000 + bonus) / 10_000, RecycledReason);
    }

    static void Decompose(Session session, sell_item_info entry)
    {
        if (Offered(session, entry) is not { } item)
            return;
        Goods[] yield = [.. YieldOf(item).Select(goods => goods with { Count = goods.Count * entry.num })];
        if (yield.Length == 0)
            session.Tip("这件物品不能分解");
        else if (!session.HasRoomFor(yield))
            session.Tip(session.NoRoomFor(yield));
        else
        {
            session.Of<Bag>().SetCount(Bag.KindOnWire(entry.type), item, item.count - entry.num);
            session.Give(yield);
        }
    }

    static bool Fits(Bag bag, item_info? item, int slot) =>
        item is null
            || (Bag.IsQuickSlot(slot) ? ItemDefManager.GetDataByID(item.item_id)?.m_canquickuse == 1 : slot >= 0 && slot < bag.OpenCells);

    static bool CanSwap(Session session, BagKind kind, int from, int to)
    {
        var bag = session.Of<Bag>();
        if (from != to && bag.At(kind, from) is { } moved && Fits(bag, moved, to) && Fits(bag, bag.At(kind, to), from))
            return true;
        session.Tip("不能放在这里");
        return false;
    }

    static gs2c_exchange_bag_item? Exchange(Session session, c2gs_exchange_bag_item request)
    {
        var kind = Bag.KindOnWire(request.type);
        if (!CanSwap(session, kind, request.index1, request.index2))
            return null;
        session.Of<Bag>().Swap(kind, request.index1, request.index2);
        return new() { index1 = request.index1, index2 = request.index2, type = (int)kind };
    }

    static void MoveSpecial(Session session, c2gs_exchang_special_item request)
    {
        var bag = session.Of<Bag>();
        if (request.exchanged == ThrowsAway)
        {
            if (bag.TakeOut(Bag.KindOnWire(request.type), request.exchange) is not { } item)
                session.Tip(NoItem);
            else if (item.bind == 0)
                session.Server.RaiseItemThrownAway(session, item);
        }
        else if (request.exchanged != ClearsQuickSlot)
            MoveOnQuickBar(session, request.exchanged, request.exchange);
        else if (bag.FirstFreeSlot(BagKind.Materials) is { } cell)
            MoveOnQuickBar(session, request.exchange, cell);
        else
            session.Tip(Bag.NoRoomIn(BagKind.Materials));
    }

    static void MoveOnQuickBar(Session session, int from, int to)
    {
        if (!CanSwap(session, BagKind.Materials, from, to))
            return;
        var bag = session.Of<Bag>();
        var moved = ((int[])[from, to]).Select(slot => bag.At(BagKind.Materials, slot)).OfType<item_info>().ToList();
        var emptied = new gs2c_bag_delete_items { type = (int)BagKind.Materials };
        emptied.indexs.AddRange(moved.Select(item => item.index));
        session.Send(emptied);
        bag.Swap(BagKind.Materials, from, to);
        var placed = new gs2c_exchang_special_item_res();
        placed.items.AddRange(moved);
        session.Send(placed);
    }

    static void Split(Session session, c2gs_split_item_to_bag request)
    {
        var bag = session.Of<Bag>();
        if (bag.At(BagKind.Materials, request.index) is not { } stack || request.count < 1 || request.count >= stack.count)
            session.Tip(NoItem);
        else if (bag.FirstFreeSlot(BagKind.Materials) is not { } slot)
            session.Tip(Bag.NoRoomIn(BagKind.Materials));
        else
        {
            bag.SetCount(BagKind.Materials, stack, stack.count - request.count);
            bag.Put(BagKind.Materials, slot, Bag.NewItem(new(stack.item_id, request.count, stack.bind)), isQuiet: true);
        }
    }

    /// <summary>From a bag into the warehouse, or back.</summary>
    static void Transfer(Session session, BagKind from, int slot)
    {
        var bag = session.Of<Bag>();
        if (bag.At(from, slot) is not { } item)
        {
            session.Tip(NoItem);
            return;
        }
        var to = from == BagKind.Warehouse ? Bag.KindOf(item.item_id) : BagKind.Warehouse;
        if (bag.FirstFreeSlot(to) is { } free)
            bag.Put(to, free, bag.TakeOut(from, slot)!, isQuiet: true);
        else
            session.Tip(Bag.NoRoomIn(to));
    }

    static gs2c_open_bag? OpenRow(Session session)
    {
        var bag = session.Of<Bag>();
        var settings = GlobalVariableDefManager.GetDataByID(1)!;
        int row = (bag.OpenCells - FirstCells) / CellsPerRow;
        int price = session.Of<Progress>().Level >= Entry(settings.m_openGridlevel) ? 0 : Entry(settings.m_openGridGold);
        if (!BuyCells(session, bag.OpenCells + CellsPerRow <= Bag.FirstQuickSlot, price))
            return null;
        bag.OpenCells += CellsPerRow;
        session.SendSurely(new gs2c_open_bag { type = 0, add_grids = CellsPerRow });
        return null;

        int Entry(string list) => Cells.Numbers(list).Take(row + 1).Last()[0];
    }

    static gs2c_open_bag? OpenWarehouseCells(Session session)
    {
        var bag = session.Of<Bag>();
        int most = Cells.Numbers(Map_conditonDefManager.GetDataByID(WarehouseSizeRow)!.m_function)[0][0];
        if (!BuyCells(session, bag.WarehouseCells + WarehouseStep <= most, WarehousePrice))
            return null;
        bag.WarehouseCells += WarehouseStep;
        session.SendSurely(new gs2c_open_bag { type = 1, add_grids = WarehouseStep });
        return null;
    }

    static bool BuyCells(Session session, bool hasLockedCells, int gold)
    {
        if (hasLockedCells && session.TryPay(new Goods(Purse.Gold, gold)))
            return true;
        session.Tip(hasLockedCells ? "元宝不足" : "格子已经全部开启");
        return false;
    }

    static void Fill(Session session)
    {
        var bag = session.Of<Bag>();
        foreach (int id in (int[])[FillerMaterial, FillerEquipment])
            foreach (int slot in bag.FreeSlots(Bag.KindOf(id)).ToArray())
                bag.Put(Bag.KindOf(id), slot, Bag.NewItem(new(id, Bag.StackLimit(id))), isQuiet: true);
    }
}
