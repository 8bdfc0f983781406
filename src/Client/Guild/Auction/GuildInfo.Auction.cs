namespace Willowgate;

/// <summary>One lot of the guild auction.</summary>
public sealed class GuildAuctionInfo(league_auction_item lot)
{
    public readonly long m_id = lot.id;
    public readonly Item m_item = new(lot.item_data_id, lot.num);

    /// <summary>The name of the boss that dropped it.</summary>
    public readonly string m_drop = lot.boss_name;
    public readonly int m_timeout = lot.last_time;

    /// <summary>The player's own bid, and the highest.</summary>
    public int m_bidding = lot.my_price, m_total = lot.price;
}

public sealed partial class GuildInfo
{
    const int LotsPerPage = 4;

    public readonly OrderedDictionary<long, GuildAuctionInfo> m_GuildAuctionInfo = [];

    /// <summary>The server pushes changes of the lots.</summary>
    public bool bOpenAuction;

    /// <summary>The number of pages, and the present one from 1; both 0 without lots.</summary>
    public int MaxTable, CurTable;

    public void SendOpenGuildAuctionMsg() => Send(new c2gs_open_league_auction());
    public void SendGuildItemAuctionMsg(long id, int add_price) => Send(new c2gs_league_auction { id = id, add_price = add_price });

    public void SendCloseGuildAuctionMsg()
    {
        if (bOpenAuction)
            Send(new c2gs_close_league_auction());
        bOpenAuction = false;
    }

    public void GetOpenGuildAuctionMsg(gs2c_open_league_auction message)
    {
        ForgetLots();
        bOpenAuction = true;
        AddLots(message.infos);
    }

    public void GetGuildAuctionAddMsg(gs2c_league_auction_add message) => AddLots(message.info);

    public void GetGuildItemAuctionMsg(gs2c_league_auction message)
    {
        if (FindLot(message.id) is not { } lot)
            return;
        (lot.m_bidding, lot.m_total) = (message.my_price, message.cur_price);
        UIMessageNew.AddString(message.result == 0 ? "加价成功" : "加价失败,最高价已变化");
    }

    public void GetGuildAcutionUpdate(gs2c_league_auction_update message) => FindLot(message.id)?.m_total = message.cur_price;

    public void GetGuildAuctionDel(gs2c_league_auction_del message)
    {
        foreach (long id in message.ids)
            if (!m_GuildAuctionInfo.Remove(id))
                Log.Info($"帮会竞拍行没找到对应id的物品->竞拍删除msg{id}");
        CountPages();
    }

    GuildAuctionInfo? FindLot(long id)
    {
        if (!m_GuildAuctionInfo.TryGetValue(id, out var lot))
            Log.Info($"帮会竞拍行没找到对应id的物品->竞拍返回msg{id}");
        return lot;
    }

    void AddLots(List<league_auction_item> lots)
    {
        foreach (var lot in lots)
            m_GuildAuctionInfo.TryAdd(lot.id, new(lot));
        CountPages();
    }

    void CountPages()
    {
        MaxTable = (m_GuildAuctionInfo.Count + LotsPerPage - 1) / LotsPerPage;
        CurTable = Math.Min(Math.Max(CurTable, 1), MaxTable);
    }

    void ForgetLots()
    {
        m_GuildAuctionInfo.Clear();
        (bOpenAuction, MaxTable, CurTable) = (false, 0, 0);
    }
}

static class GuildAuctionMessages
{
    [MessageHandler]
    static void Processergs2c_open_league_auction(gs2c_open_league_auction message) => GuildInfo.instance.GetOpenGuildAuctionMsg(message);

    [MessageHandler]
    static void Processergs2c_league_auction_add(gs2c_league_auction_add message) => GuildInfo.instance.GetGuildAuctionAddMsg(message);

    [MessageHandler]
    static void Processergs2c_league_auction_update(gs2c_league_auction_update message) =>
        GuildInfo.instance.GetGuildAcutionUpdate(message);

    [MessageHandler]
    static void Processergs2c_league_auction_del(gs2c_league_auction_del message) => GuildInfo.instance.GetGuildAuctionDel(message);

    [MessageHandler]
    static void Processergs2c_league_auction(gs2c_league_auction message) => GuildInfo.instance.GetGuildItemAuctionMsg(message);
}
