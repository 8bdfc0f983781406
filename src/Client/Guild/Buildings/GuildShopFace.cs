namespace Willowgate;

/// <summary>The guild shop: offers for contribution, and the time until new ones come.</summary>
public sealed class GuildShopFace : GuildBuildingPage
{
    [Field] GuildShopNode row = null!;
    [Field] Label m_time = null!, m_hund = null!;
    [Field] SceneObject empty = null!;

    DelayedCall? _clock;

    /// <summary>The refresh time that was known when the offers were last asked for.</summary>
    long _askedAt;

    /// <summary>The offer whose button was pressed last.</summary>
    GuildShopData? _selected;

    protected override int RulesTitle => 930031;
    protected override UIEvent Subject => UIEventEnum.GuildShopChanged;

    public void Select(GuildShopData offer)
    {
        _selected = offer;
        Invalidate();
    }

    protected override void OnShown()
    {
        _selected = null;
        _clock = Every(1, 1, Tick, real: true);
    }

    protected override void Ask() => AskForOffers();

    protected override void OnDisabled() => _clock?.Cancel();

    protected override void Draw()
    {
        Fill(row, Guild.m_guildShop, (row, offer) => row.SetNodeData(offer, offer == _selected), empty);
        m_hund.Text = $"{Guild.m_roleDevote}";
        DrawTime();
    }

    static long SecondsLeft => Guild.m_shopTime - Helpers.serverTime;

    void DrawTime()
    {
        long left = Math.Max(SecondsLeft, 0);
        m_time.Text = $"{left / 3600 % 24}:{left / 60 % 60}:{left % 60}";
    }

    /// <summary>A refresh time that has passed asks once, even if the answer names it again.</summary>
    void Tick()
    {
        DrawTime();
        if (SecondsLeft > 0)
            _askedAt = long.MinValue;
        else if (_askedAt != Guild.m_shopTime)
            AskForOffers();
    }

    void AskForOffers()
    {
        _askedAt = Guild.m_shopTime;
        Guild.SendGetShopItems();
    }
}

/// <summary>One offer of the guild shop.</summary>
public sealed class GuildShopNode : Component
{
    const string ContributionIcon = "guild.contribution";

    [Field] ItemCell cell = null!;
    [Field] Label m_name = null!, m_price = null!, m_num = null!;
    [Field] SceneObject m_sellOver = null!, m_selete = null!, buy = null!;

    GuildShopData? m_data;

    public void SetNodeData(GuildShopData offer, bool isSelected)
    {
        m_data = offer;
        m_selete.Active = isSelected;
        cell.Show(offer.m_itemID);
        m_name.Text = cell.Item?.ColouredName ?? "";
        m_price.Text = $"{offer.m_sellPrice}";
        m_num.Text = $"{offer.m_limit}";
        (buy.Active, m_sellOver.Active) = (offer.m_limit > 0, offer.m_limit <= 0);
    }

    /// <summary>The dialog keeps this offer, even if the row shows another by the time it is confirmed.</summary>
    void OnSelete()
    {
        if (m_data is not { } offer)
            return;
        Owner.Above<GuildShopFace>()!.Select(offer);
        int most = Math.Min(offer.m_limit, GuildInfo.instance.m_roleDevote / Math.Max(offer.m_sellPrice, 1));
        BuyManager.instance.Buy(new(offer.m_itemID, Currency: default, offer.m_sellPrice, count => Surebuy(offer, count))
        {
            Most = most,
            Note = BuyOffer.LeftNote(offer.m_limit),
            PriceIcon = ContributionIcon,
            CanBuy = most > 0,
        });
    }

    /// <summary>The dialog closes even when the same purchase is still under way.</summary>
    static bool Surebuy(GuildShopData offer, int count)
    {
        GatewayClient.Inst.Send(new c2gs_leagueshop_buy { shop_id = offer.m_id, num = count });
        return true;
    }
}
