namespace Willowgate.PracticeServer;

/// <summary>Using items: the checks, and the effects of the plain kinds.</summary>
sealed class ItemUseFeature : IServerFeature
{
    const int ScrollConfirmed = 1, StoredPerKill = 1, ScrollRange = 20;
    const double NeverSeconds = 1e9;

    readonly Random _random = new(17);

    /// <summary>The scroll whose change of map the client has not confirmed yet.</summary>
    sealed class PendingScroll
    {
        public long Id { get; set; }
    }

    /// <summary>Before the features that replace one of these effects.</summary>
    public int Order => -9;

    public void Register(Server server)
    {
        server.OnDeed<c2gs_use_item>(Use);
        server.OnUseItem(ItemUse_Type.Chest, static use =>
            Give(use, Goods.Parse(BoxDefManager.GetDataByID(use.Row.m_id)?.m_awardItems ?? "")));
        server.OnUseItem(ItemUse_Type.CoinPouch, static use => Give(use, [new(Purse.Coin, use.Row.m_param1)]));
        server.OnUseItem(ItemUse_Type.SlowPotion, static use => Restore(use, use.Row.m_param2, use.Row.m_param3));
        server.OnUseItem(ItemUse_Type.InstantPotion, static use => Restore(use, use.Row.m_param2, use.Row.m_param3));
        server.OnUseItem(ItemUse_Type.TeamWine, static use =>
            Restore(use, use.Session.Of<Progress>().MaxHealth, use.Session.Of<Progress>().MaxMana));
        server.OnUseItem(ItemUse_Type.ExperiencePill, static use => Teach(use, use.Row.m_param1));
        server.OnUseItem(ItemUse_Type.Bead, static use =>
            use.Item.lucky >= use.Row.m_param1 ? Teach(use, use.Row.m_param2) : use.Refuse("灵气还没有蓄满"));
        server.OnUseItem(ItemUse_Type.Scroll, use => use.Row.m_param1 == 0 ? Scatter(use.Session) : BeginTrip(use));
        server.OnUseItem(ItemUse_Type.BossHorn, CallBoss);
        server.OnNpcOperation(NpcOperation.AskStoredValue, TellStoredValue);
        server.Deed += StoreForKill;
    }

    /// <summary>The request uses a scroll that leads to another map.</summary>
    public static bool LeavesMap(Session session, c2gs_use_item request) =>
        request.type != ScrollConfirmed && session.Of<Bag>().At(BagKind.Materials, request.index) is { } item
        && ItemDefManager.GetDataByID(item.item_id) is { Use: ItemUse_Type.Scroll, m_param1: not 0 };

    static void Use(Session session, c2gs_use_item request)
    {
        if (request.type == ScrollConfirmed)
            EndTrip(session, request.index);
        else if (session.Of<Bag>().At(BagKind.Materials, request.index) is not { } item || request.num < 1 || request.num > item.count)
            session.Tip(BagFeature.NoItem);
        else if (ItemDefManager.GetDataByID(item.item_id) is not { } row
            || !session.Server.ItemEffects.TryGetValue(row.Use, out var effect))
            session.Tip("这件物品不能直接使用");
        else if (WornItems.Suits(session, row) && new ItemUse(session, item, row, request.num) is var use && effect(use))
            Consume(session, item, use.Count);
    }

    static void Consume(Session session, item_info item, int count)
    {
        session.Of<Bag>().SetCount(BagKind.Materials, item, item.count - count);
        session.Did(DeedKind.Used, item.item_id, count);
    }

    static bool Give(ItemUse use, Goods[] each)
    {
        Goods[] all = [.. each.Select(goods => goods with { Count = goods.Count * use.Count })];
        return use.Session.Give(all) || use.Refuse(use.Session.NoRoomFor(all));
    }

    static bool Restore(ItemUse use, long health, long mana)
    {
        var progress = use.Session.Of<Progress>();
        if (progress.Health <= 0)
            return use.Refuse("死亡状态下不能使用");
        progress.Gain(Property_Type.Hp, health * use.Count);
        progress.Gain(Property_Type.Mp, mana * use.Count);
        return true;
    }

    static bool Teach(ItemUse use, long experience)
    {
        var progress = use.Session.Of<Progress>();
        if (progress.Level >= Progress.MaxLevel)
            return use.Refuse("等级已达上限，无需再使用");
        use.Limit((progress.ExperienceToTop - 1) / experience + 1);
        progress.GainExperience(experience * use.Count);
        return true;
    }

    bool Scatter(Session session)
    {
        var place = session.Of<RoleLocation>();
        var from = place.At;
        Cell aim = new(from.X + _random.Next(-ScrollRange, ScrollRange + 1), from.Z + _random.Next(-ScrollRange, ScrollRange + 1));
        place.Put(MapGrids.FreeCellNear(place.Map, aim, suits: cell => cell != from && MapGrids.IsReachable(place.Map, cell)),
            session.Server.Uptime);
        session.Send(new gs2c_teleport { id = session.Role, pos_x = Ground.Wire(place.At.X), pos_y = Ground.Wire(place.At.Z) });
        return true;
    }

    /// <summary>The scroll stays in the bag until the client has loaded the map.</summary>
    static bool BeginTrip(ItemUse use)
    {
        if (!use.Session.Of<RoleLocation>().IsOnMap)
            return false;
        use.Session.Of<PendingScroll>().Id = use.Item.id;
        use.Session.Of<Travel>().Announce(TravelKind.Scroll, use.Row.m_param1);
        return false;
    }

    static void EndTrip(Session session, int slot)
    {
        session.Of<Travel>().Complete(TravelKind.Scroll);
        if (session.Of<Bag>().Find(session.Of<PendingScroll>().Id) is not { } scroll)
            return;
        if (scroll.index != slot)
            throw new InvalidOperationException($"The client confirmed the scroll in slot {slot}, "
                + $"but used the one in slot {scroll.index}.");
        Consume(session, scroll, 1);
    }

    static bool CallBoss(ItemUse use)
    {
        var place = use.Session.Of<RoleLocation>();
        if (use.Count != 1 || CallBossDefManager.GetDataByID(use.Row.m_id) is not { } call
            || (call.m_mapid != 0 && call.m_mapid != place.Map))
            return use.Refuse("此地不能召唤首领");
        if (!use.Session.TryPay(new Goods(Purse.Gold, call.m_gold)))
            return use.Refuse("元宝不足");
        var boss = MonsterPropertyDefManager.GetDataByID(call.m_monsterid)!;
        var world = use.Session.Server.Shared<Population>();
        var at = MapGrids.FreeCellNear(place.Map, place.At, minSteps: 3);
        world.Add(new WildMonster(world, place.Map, at, boss, NeverSeconds) { Bounty = call.m_bindgold });
        return true;
    }

    /// <summary>Each bead in the bag gains.</summary>
    static void StoreForKill(Deed deed)
    {
        if (deed.Kind != DeedKind.Killed)
            return;
        foreach (var item in deed.Session.Of<Bag>()[BagKind.Materials].Values)
            if (ItemDefManager.GetDataByID(item.item_id) is { Use: ItemUse_Type.Bead } row)
                item.lucky = Math.Min(item.lucky + StoredPerKill, row.m_param1);
    }

    static void TellStoredValue(Session session, string content)
    {
        if (int.TryParse(content, out int slot) && session.Of<Bag>().At(BagKind.Materials, slot) is { } bead)
            session.AnswerNpc(NpcResult.StoredValue, bead.lucky, slot);
    }
}
