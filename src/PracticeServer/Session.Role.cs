namespace Willowgate.PracticeServer;

/// <summary>What features do with the role that plays here.</summary>
public sealed partial class Session
{
    const int FloatingTip = 1;

    /// <summary>Shows a floating line: an error text for replies that have no result code.</summary>
    public void Tip(string text) => Send(TipMessage(text));

    /// <summary>The answer to an NPC operation.</summary>
    public void AnswerNpc(NpcResult result, long level = 0, int type = 0) =>
        SendSurely(new gs2c_zhuan_sheng { ret_code = (int)result, level = level, type = type });

    public void AnswerNpc(NpcValue type, long value) => AnswerNpc(NpcResult.Value, value, (int)type);

    /// <summary>Raises `Server.Deed`.</summary>
    public void Did(DeedKind kind, long id = 0, long count = 1, int detail = 0) => Server.RaiseDeed(new(this, kind, id, count, detail));

    /// <summary>Runs after so many seconds, with the session that the role has then. If it is offline,
    /// the action waits for its return.</summary>
    public void After(double seconds, Action<Session> action)
    {
        var states = States;
        Server.After(seconds, () => states.RunWhenOnline(action));
    }

    /// <summary>How much of a currency or item the role has. Worn and stored items do not count.</summary>
    public long CountOf(int id) => Purse.IsCurrency(id) ? Of<Purse>()[id] : Of<Bag>().CountOf(id);

    public bool CanPay(params IEnumerable<Goods> cost) =>
        cost.GroupBy(goods => goods.Id)
            .All(same => same.All(goods => goods.Count >= 0) && same.Sum(goods => (long)goods.Count) <= CountOf(same.Key));

    /// <summary>Takes all of the cost or nothing, tells the client, and raises a `Spent` deed for each entry.</summary>
    public bool TryPay(params IEnumerable<Goods> cost)
    {
        Goods[] entries = [.. cost.Where(goods => goods.Count != 0)];
        if (!CanPay(entries))
            return false;
        foreach (var goods in entries)
            if (Purse.IsCurrency(goods.Id))
                Of<Purse>().Gain(goods.Id, -goods.Count);
            else
                Of<Bag>().Remove(goods.Id, goods.Count);
        foreach (var goods in entries)
            Did(DeedKind.Spent, goods.Id, goods.Count);
        return true;
    }

    /// <summary>Pays a table cell, "id,count;id,count".</summary>
    public bool TryPay(string cost, params IEnumerable<int> replaced) => TryPay(PriceOf(cost, replaced));

    /// <summary>When it fails, the player reads what he lacks.</summary>
    public bool TryPayOrTip(params IEnumerable<Goods> cost)
    {
        Goods[] entries = [.. cost];
        if (TryPay(entries))
            return true;
        Tip($"{ItemDefManager.NameOf(entries.GroupBy(goods => goods.Id).First(same => !CanPay(same)).Key)}不足");
        return false;
    }

    /// <summary>What a table cell costs the role: what is missing of a replaced item is paid with its substitute.</summary>
    public IEnumerable<Goods> PriceOf(string cost, params IEnumerable<int> replaced) => Goods.Parse(cost).SelectMany(goods =>
    {
        if (!replaced.Contains(goods.Id) || ReplaceGlodDefManager.GetDataByID(goods.Id) is not { } substitute)
            return (Goods[])[goods];
        int held = (int)Math.Min(CountOf(goods.Id), goods.Count);
        return [goods with { Count = held }, new(substitute.m_type, (goods.Count - held) * substitute.m_num)];
    });

    /// <summary>Whether `Give` would succeed. Ask before taking the price of something.</summary>
    public bool HasRoomFor(params IEnumerable<Goods> rewards) => Of<Bag>().HasRoomFor(rewards.Where(goods => !Purse.IsCurrency(goods.Id)));

    /// <summary>Names the bag that is too full for all of the rewards.</summary>
    public string NoRoomFor(params IEnumerable<Goods> rewards) =>
        Bag.NoRoomIn(HasRoomFor(rewards.Where(goods => Bag.KindOf(goods.Id) == BagKind.Materials)) ? BagKind.Equipment : BagKind.Materials);

    /// <summary>Gives all of the rewards and tells the client; or nothing, where the bag has no room or an item has no row.</summary>
    public bool Give(params IEnumerable<Goods> rewards)
    {
        Goods[] entries = [.. rewards.Where(goods => goods.Count > 0)];
        if (!HasRoomFor(entries))
            return false;
        foreach (var goods in entries)
            if (Purse.IsCurrency(goods.Id))
                Of<Purse>().Gain(goods.Id, goods.Count);
            else
                Of<Bag>().Add(goods);
        return true;
    }

    /// <summary>Gives a table cell, "id,count,bind;id,count".</summary>
    public bool Give(string rewards) => Give(Goods.Parse(rewards));

    /// <summary>Gives an item that lies in no bag. A single piece keeps its stars, attributes and stored
    /// value; others join their stacks.</summary>
    public bool Give(item_info item)
    {
        var goods = new Goods(item.item_id, item.count, item.bind);
        if (Purse.IsCurrency(item.item_id) || item.count > 1 || Bag.StackLimit(item.item_id) > 1)
            return Give(goods);
        var (bag, kind) = (Of<Bag>(), Bag.KindOf(item.item_id));
        if (!HasRoomFor(goods))
            return false;
        bag.Put(kind, bag.FreeSlots(kind).First(), item);
        return true;
    }

    internal static gs2c_chat_system TipMessage(string text) =>
        new() { display_type = FloatingTip, args = { new chat_system { common_str = text } } };
}
