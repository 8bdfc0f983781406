namespace Willowgate;

public enum GuildBuilding { Shop = 1, Bonuses, Skills }

/// <summary>One offer of the guild shop.</summary>
public sealed class GuildShopData(league_shop_item offer)
{
    public readonly int m_id = offer.shop_id, m_itemID = offer.item_data_id, m_order = offer.order;
    public readonly int m_priceType = offer.price_type, m_price = offer.price, m_sellPrice = offer.sell_price;
    public readonly ItemDef? m_def = ItemDefManager.GetDataByID(offer.item_data_id);

    /// <summary>How many the player may still buy.</summary>
    public int m_limit = offer.limit;
}

public sealed partial class GuildInfo
{
    public readonly List<GuildShopData> m_guildShop = [];

    /// <summary>Every offer seen so far.</summary>
    public readonly Dictionary<int, GuildShopData> m_shopIDs = [];
    public readonly List<PerBonusData> m_skillInfos = [];
    public readonly List<CollecBonusData> m_cjgInfos = [];

    /// <summary>The levels of the three buildings; 0 is not built.</summary>
    public int m_shopLv, m_collecBouns, m_personBouns;

    /// <summary>The shop's next refresh, in seconds of server time.</summary>
    public long m_shopTime;

    /// <summary>None at a level that the table does not know.</summary>
    public int DonationsLeft => Math.Max((LeagueDefManager.GetDataByID(m_level)?.m_devote_times ?? 0) - m_devote, 0);

    public int LevelOf(GuildBuilding building) => building switch
    {
        GuildBuilding.Shop => m_shopLv,
        GuildBuilding.Bonuses => m_collecBouns,
        _ => m_personBouns,
    };

    /// <summary>The row that prices the step up from `level`.</summary>
    public static LeagueBuildingDef? GetBuildDef(int type, int level) =>
        LeagueBuildingDefManager.data.Values.FirstOrDefault(row => row.m_type == type && row.m_up_need_lv == level);

    public void SendGetShopItems() => Send(new c2gs_get_leagueshop_items());
    public void SendGetSkills() => Send(new c2gs_league_open_building_skill());

    public void InitBuildingInfo(league_building building)
    {
        switch ((GuildBuilding)building.type)
        {
            case GuildBuilding.Shop: m_shopLv = building.level; break;
            case GuildBuilding.Bonuses: m_collecBouns = building.level; break;
            case GuildBuilding.Skills: m_personBouns = building.level; break;
        }
    }

    public void InitBookHouse(List<int> ids) => Replace(m_cjgInfos, ids.Order().Select(CollecBonusData.Of).OfType<CollecBonusData>());
    public void InitSkillInfo(List<int> ids) => Replace(m_skillInfos, ids.Order().Select(PerBonusData.Of).OfType<PerBonusData>());

    public void InitShopInfo(gs2c_get_leagueshop_items message)
    {
        m_guildShop.Clear();
        foreach (var offer in message.league_shop_items.Select(item => new GuildShopData(item)))
            if (offer.m_def is null)
                Log.Warn($"Offer {offer.m_id} of the guild shop has the unknown item {offer.m_itemID}.");
            else
            {
                m_guildShop.Add(offer);
                m_shopIDs.SetBounded(offer.m_id, offer);
            }
        m_shopTime = message.refresh_time;
    }

    void ForgetBuildings()
    {
        m_shopTime = m_shopLv = m_collecBouns = m_personBouns = 0;
        m_guildShop.Clear();
        m_skillInfos.Clear();
        m_cjgInfos.Clear();
    }
}
