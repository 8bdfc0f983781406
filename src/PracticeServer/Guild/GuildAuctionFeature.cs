namespace Willowgate.PracticeServer;

/// <summary>The lots of one guild's auction.</summary>
sealed class GuildLots
{
    long _lastId;

    public GuildLots()
    {
        for (int i = 0; i < League_auctionDefManager.data.Count; i++)
            Add();
    }

    public List<league_auction_item> All { get; } = [];

    /// <summary>Those who have the auction open, and hear of changes.</summary>
    public HashSet<Membership> Watchers { get; } = [];

    public league_auction_item Add()
    {
        var rows = League_auctionDefManager.data.Values;
        var row = rows.ElementAt((int)(_lastId % rows.Count()));
        All.Add(new()
        {
            id = ++_lastId, item_data_id = row.m_id, num = 1, price = row.m_price, last_time = row.m_time,
            item_name = ItemDefManager.NameOf(row.m_id), boss_name = MonsterPropertyDefManager.GetDataByID(row.m_boss)?.m_name ?? "",
        });
        return All[^1];
    }

    public void Push(IMessage message)
    {
        foreach (var watcher in Watchers)
            watcher.Push(message);
    }
}

/// <summary>The guild auction. Gold is paid when a lot is sold.</summary>
sealed class GuildAuctionFeature : IServerFeature
{
    const int Outbid = 1, RivalStep = 10;

    public void Register(Server server)
    {
        server.ReplyGuild<c2gs_open_league_auction>(static (session, guild) =>
        {
            guild.Lots.Watchers.Add(session.Of<Membership>());
            var reply = new gs2c_open_league_auction();
            reply.infos.AddRange(guild.Lots.All);
            return reply;
        });
        server.On<c2gs_close_league_auction>(static (session, _) =>
            session.Of<Membership>().Guild?.Lots.Watchers.Remove(session.Of<Membership>()));
        server.OnGuild<c2gs_league_auction>(GuildRank.Member, Bid);
    }

    /// <summary>`guild lot add|outbid|sell`; the last two act on the first lot.</summary>
    public static void Type(Session session, GuildLots lots, string order)
    {
        switch (order, lots.All.FirstOrDefault())
        {
            case ("add", _):
                lots.Push(new gs2c_league_auction_add { info = { lots.Add() } });
                break;
            case ("outbid", { } lot):
                lots.Push(new gs2c_league_auction_update { id = lot.id, cur_price = lot.price += RivalStep });
                break;
            case ("sell", { } lot):
                lots.All.Remove(lot);
                if (lot.my_price == lot.price && session.TryPay(new Goods(Purse.Gold, lot.price)))
                    session.Mail("帮会竞拍", "你拍下的物品已经送到。", new Goods(lot.item_data_id, lot.num));
                lots.Push(new gs2c_league_auction_del { ids = { lot.id } });
                break;
            default:
                throw new CommandException("usage: guild lot add|outbid|sell; the last two need a lot");
        }
    }

    static string? Bid(Session session, Guild guild, c2gs_league_auction request)
    {
        if (guild.Lots.All.Find(lot => lot.id == request.id) is not { } lot || request.add_price < 1)
            return "这件拍品已经下架";
        long price = (long)lot.my_price + request.add_price;
        if (session.CountOf(Purse.Gold) < price)
            return "元宝不足";
        // A rival has raised the price since.
        bool isLate = price <= lot.price;
        if (!isLate)
            lot.my_price = lot.price = (int)price;
        return session.Done(new gs2c_league_auction
        {
            id = lot.id, my_price = lot.my_price, cur_price = lot.price,
            result = isLate ? Outbid : 0
        });
    }
}
