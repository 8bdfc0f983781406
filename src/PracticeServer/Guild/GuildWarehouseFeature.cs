namespace Willowgate.PracticeServer;

/// <summary>The equipment that members have given to one guild.</summary>
sealed class GuildWarehouse
{
    public List<item_info> Items { get; } = [];
    public List<warehouse_log> Log { get; } = [];
    public int LeastLevel { get; set; }
    public int Donations { get; set; }
}

sealed class GuildWarehouseFeature : IServerFeature
{
    enum Move { Donated = 1, Exchanged, Recycled }

    const string Gone = "仓库里没有这件物品";

    public void Register(Server server)
    {
        server.ReplyGuild<c2gs_league_warehouse>(static (_, guild) =>
        {
            var house = guild.Warehouse;
            var reply = new gs2c_league_warehouse
            {
                warehouse_num = house.Items.Count, warehouse_total_num = guild.Row.m_warehouse_num, devote_num = house.Donations,
                limit_lv = house.LeastLevel,
            };
            reply.items.AddRange(house.Items);
            return reply;
        });
        server.ReplyGuild<c2gs_league_warehouse_log>(static (_, guild) =>
        {
            var reply = new gs2c_league_warehouse_log();
            reply.logs.AddRange(guild.Warehouse.Log);
            return reply;
        });
        server.OnGuild<c2gs_league_warehouse_up>(GuildRank.Member, Donate);
        server.OnGuild<c2gs_league_warehouse_buy>(GuildRank.Member, Exchange);
        server.OnGuild<c2gs_league_warehouse_recover>(GuildRank.ViceLeader, Recycle);
        server.OnGuild<c2gs_league_warehouse_level>(GuildRank.ViceLeader, static (_, guild, request) =>
        {
            guild.Warehouse.LeastLevel = request.level;
            return null;
        });
    }

    static string? Donate(Session session, Guild guild, c2gs_league_warehouse_up request)
    {
        var (self, house, bag) = (session.Of<Membership>(), guild.Warehouse, session.Of<Bag>());
        var item = bag[BagKind.Equipment].Values.FirstOrDefault(item => item.id == request.item_id);
        if (item is null || League_wareHouseDefManager.GetDataByID(item.item_id) is not { } row)
            return "这件物品不能捐入帮会仓库";
        if (house.Items.Count >= guild.Row.m_warehouse_num)
            return "帮会仓库已满";
        bag.TakeOut(BagKind.Equipment, item.index);
        house.Items.Add(item);
        self.Earn(row.m_get);
        Note(self, item, Move.Donated);
        var reply =
            new gs2c_league_warehouse_up { warehouse_num = house.Items.Count, devote_num = ++house.Donations, devote = self.Contribution };
        reply.items.AddRange(house.Items);
        return session.Done(reply);
    }

    static string? Exchange(Session session, Guild guild, c2gs_league_warehouse_buy request)
    {
        var (self, house) = (session.Of<Membership>(), guild.Warehouse);
        if (house.Items.Find(item => item.id == request.id) is not { } item)
            return Gone;
        int cost = League_wareHouseDefManager.GetDataByID(item.item_id)!.m_cost;
        if (self.Contribution < cost)
            return "帮会贡献不足";
        if (session.Of<Bag>().FirstFreeSlot(BagKind.Equipment) is not { } slot)
            return Bag.NoRoomIn(BagKind.Equipment);
        self.Contribution -= cost;
        house.Items.Remove(item);
        session.Of<Bag>().Put(BagKind.Equipment, slot, item);
        Note(self, item, Move.Exchanged);
        return session.Done(new gs2c_league_warehouse_buy { id = item.id, devote = self.Contribution, warehouse_num = house.Items.Count });
    }

    static string? Recycle(Session session, Guild guild, c2gs_league_warehouse_recover request)
    {
        if (guild.Warehouse.Items.Find(item => item.id == request.id) is not { } item)
            return Gone;
        guild.Warehouse.Items.Remove(item);
        guild.AddFund(League_wareHouseDefManager.GetDataByID(item.item_id)!.m_recover);
        Note(session.Of<Membership>(), item, Move.Recycled);
        return session.Done(new gs2c_league_warehouse_recover
        {
            id = item.id, fund = guild.Fund,
            warehouse_num = guild.Warehouse.Items.Count
        });
    }

    static void Note(Membership self, item_info item, Move move) =>
        self.Guild!.Warehouse.Log.Add(new()
        {
            role = (int)self.Rank, role_name = self.Member!.Name, item_data_id = item.item_id,
            type = (int)move
        });
}
