namespace Willowgate.PracticeServer;

/// <summary>Sends purse and bags when a role enters, and has the commands that fill them.</summary>
sealed class InventoryFeature : IServerFeature
{
    const int SampleCells = 140;

    /// <summary>Before the features that give the sample roles their things.</summary>
    public int Order => -10;

    public void Register(Server server)
    {
        server.Furnishing += Furnish;
        server.Entering += static (session, property) =>
        {
            var purse = session.Of<Purse>();
            property.coin = purse[Purse.Coin];
            property.gold = purse[Purse.Gold];
            property.diamond = purse[Purse.Silver];
            property.grid_num = session.Of<Bag>().OpenCells;
            property.warehouse_num = session.Of<Bag>().WarehouseCells;
        };
        server.Entered += static session =>
        {
            foreach (var kind in (BagKind[])[BagKind.Materials, BagKind.Equipment, BagKind.Warehouse])
                session.Of<Bag>().SendAll(kind);
        };
        server.Command("give", "the hero gets an item", Give);
        server.Command("money", "sets a currency: 1 coins, 2 gold, 5 silver", SetMoney);
    }

    static void Furnish(Session session, SampleRole sample)
    {
        if (sample == SampleRole.New)
            return;
        session.Of<Bag>().OpenCells = SampleCells;
        session.Give(new Goods(Purse.Coin, 50_000_000), new Goods(Purse.Gold, 200_000), new Goods(Purse.Silver, 500_000));
    }

    static void Give(Session session, int id, int count = 1)
    {
        CommandException.ThrowIfOutside(count, 1, int.MaxValue);
        if (!Purse.IsCurrency(id) && ItemDefManager.GetDataByID(id) is null)
            throw new CommandException($"there is no item {id}");
        if (!session.Give(new Goods(id, count)))
            throw new CommandException("the bag has no room for that");
    }

    static void SetMoney(Session session, string kind, int amount)
    {
        CommandException.ThrowIfOutside(amount, 0, int.MaxValue);
        int currency = kind switch
        {
            "1" or "coin" or "coins" => Purse.Coin,
            "2" or "gold" => Purse.Gold,
            "5" or "silver" => Purse.Silver,
            _ => throw new CommandException($"\"{kind}\" is no currency: 1 coins, 2 gold, 5 silver"),
        };
        session.Of<Purse>().Set(currency, amount);
    }
}
