namespace Willowgate.Tests.Activities;

public sealed class OfferPriceTests : InHall
{
    /// <summary>It sells coins.</summary>
    const int CoinPouch = 20205;

    /// <summary>In gold, whatever it is paid with. `Tenths` is what its badge says to be left of the old price; 0 without a badge.</summary>
    sealed record Offer(string Name, double Price, double OldPrice, IEnumerable<PropData> Contents, int Tenths = 0);

    [Fact]
    public void Nothing_sold_in_a_pack_costs_more_than_the_mall_asks_for_its_contents()
    {
        Enter();
        Offer[] offers = [.. Packs(), .. Chests(), .. Discounts(), .. FlashSale()];
        string[] wrong = [.. offers
            .Where(static offer => offer.Price > Worth(offer, Enumerable.Min) || offer.OldPrice > Worth(offer, Enumerable.Max))
            .Select(static offer => $"{offer.Name}: {offer.Price}, before {offer.OldPrice}, but {Worth(offer, Enumerable.Min)}"
                + $" to {Worth(offer, Enumerable.Max)} in the mall")];
        Assert.True(wrong.Length == 0, string.Join('\n', wrong));
        Assert.All(offers.Where(static offer => offer.Tenths > 0),
            static offer => Assert.Equal((offer.Name, offer.OldPrice * offer.Tenths / 10), (offer.Name, offer.Price)));
    }

    /// <summary>The packs of all activities, and the prizes of missed days.</summary>
    static IEnumerable<Offer> Packs()
    {
        const int PacksOfPage = 4, GoldPerYuan = 10;
        PrizeRowKind[] sold = [PrizeRowKind.Offer, PrizeRowKind.VipOffer, PrizeRowKind.Pack, PrizeRowKind.LoginDay];
        var records = ActivityDefManager.data.Keys.Select(Catalogue.GetActivity).OfType<RewardActivityDataBase>()
            .Where(record => sold.Contains(PrizeLooks.KindOf(record))).ToArray();
        Assert.Equal(sold.Length, records.DistinctBy(PrizeLooks.KindOf).Count());
        foreach (var record in records)
            foreach (var prize in record.prize)
            {
                var price = PrizePrice.Of(record, prize);
                double unit = price.IsMoney ? GoldPerYuan : WorthOf((int)price.Currency, Enumerable.Min);
                // There a text says what it is worth.
                int oldPrice = record.id == CONST.SponsorshipPackageId
                    ? int.Parse(ActivityTexts.Of(prize.m_totalLimitDes).Trim('价', '值', '元')) : prize.m_totalLimitDes;
                // A prize without rewards buys the page before it.
                var contents = prize.props.Count > 0 ? prize.props
                    : record.prize.Where(pack => prize.prizeIndex - pack.prizeIndex is > 0 and <= PacksOfPage).SelectMany(pack => pack.props);
                int tenths = prize.m_srcItems.Split("badge.") is [_, var digit] ? int.Parse(digit) : 0;
                yield return new($"{record.name} {prize.prizeIndex}", price.Amount * unit, oldPrice * unit, contents, tenths);
            }
    }

    /// <summary>What a chest holds can be looked at.</summary>
    static IEnumerable<Offer> Chests() => ShopDefManager.data.Values
        .Where(static row => BoxDefManager.GetDataByID(row.m_itemId) is not null)
        .Select(static row => new Offer($"mall {row.m_id}", PriceOf(row), 0, PropData.Parse(BoxDefManager.GetDataByID(row.m_itemId)!.m_awardItems)));

    static IEnumerable<Offer> Discounts() => Discount_shopDefManager.data.Values.Select(static row =>
    {
        double price = row.m_price * WorthOf((int)Currency_Type.yinliang, Enumerable.Min);
        return new Offer($"discount {row.m_id}", price * Cells.Numbers(row.m_discount)[0].Max() / 10, price, [new(row.m_id, row.m_num)]);
    });

    static IEnumerable<Offer> FlashSale() => FlashSaleManager.instance.flashSaleList.Select(static sale =>
        new Offer($"flash sale {sale.m_itemId}", sale.m_sellPrice, sale.m_price, [new(sale.m_itemId, 1)]));

    static double Worth(Offer offer, Func<IEnumerable<double>, double> choose) =>
        Math.Round(offer.Contents.Sum(content => content.number * WorthOf(content.id, choose)), 1);

    /// <summary>The least or the most gold that one costs: on the mall's pages, or as the materials of what these do not sell.</summary>
    static double WorthOf(int item, Func<IEnumerable<double>, double> choose)
    {
        switch ((Currency_Type)item)
        {
            case Currency_Type.Gold:
                return 1;
            case Currency_Type.yinliang:
                return 1.0 / Helpers.instance.MShopBili;
            case Currency_Type.Coin:
                return WorthOf(CoinPouch, choose) / ItemDefManager.GetDataByID(CoinPouch)!.m_param1;
        }
        double[] prices = [.. ShopDefManager.data.Values.Where(row => row.m_itemId == item).Select(PriceOf)];
        if (prices.Length > 0)
            return choose(prices);
        var recipe = SynthesisDefManager.data.Values.FirstOrDefault(row => row.m_synthesis_id == $"{item},1");
        return recipe?.GetCost().Sum(material => material.Value.count * WorthOf(material.Key, choose)) ?? 0;
    }

    static double PriceOf(ShopDef row) => row.m_price * WorthOf(row.m_price_type, Enumerable.Min) / Math.Max(row.m_count, 1);
}
