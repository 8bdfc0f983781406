namespace Willowgate;

/// <summary>Level-ups, donations and the shop.</summary>
static class GuildBuildingMessages
{
    const int DonatedText = 70160, RaisedSound = 4012;

    static GuildInfo Guild => GuildInfo.instance;

    [MessageHandler]
    static void Processergs2c_level_up_league(gs2c_level_up_league message)
    {
        (Guild.m_level, Guild.m_maxCount, Guild.m_fund) = (message.level, message.max_count, message.fund);
        UIEventManager.instance.OnEvent(UIEventEnum.GuildDataChanged);
    }

    [MessageHandler]
    static void Processergs2c_level_up_leaguebuilding(gs2c_level_up_leaguebuilding message)
    {
        Guild.InitBuildingInfo(new() { type = message.buildingtype, level = message.buildinglevel });
        Guild.m_fund = message.fund;
        UIEventManager.instance.OnEvent(UIEventEnum.GuildDataChanged);
        AudioPlayHelper.PlaySFX(RaisedSound);
        UIEventManager.instance.OnEvent(UIEventEnum.GuildBuildingRaised, message.buildingtype);
    }

    /// <summary>Without a contribution it is another member's donation.</summary>
    [MessageHandler]
    static void Processergs2c_devote_league(gs2c_devote_league message)
    {
        Guild.m_fund = message.league_fund;
        if (message.devote != 0)
        {
            (Guild.m_roleDevote, Guild.m_roleTotalDevote) = (message.devote, message.total_devote);
            Guild.m_devote++;
            GuildDialog.Tip(DonatedText);
            TipsManager.instance.GetGuildDevoteRe();
            UIEventManager.instance.OnEvent(UIEventEnum.GuildDonated);
        }
        UIEventManager.instance.OnEvent(UIEventEnum.GuildDataChanged);
    }

    [MessageHandler]
    static void processergs2c_league_open_building_skill(gs2c_league_open_building_skill message)
    {
        Guild.InitSkillInfo(message.skill_ids);
        UIEventManager.instance.OnEvent(UIEventEnum.GuildSkillsChanged);
    }

    [MessageHandler]
    static void processergs2c_league_lv_building_skill(gs2c_league_lv_building_skill message)
    {
        Swap(Guild.m_skillInfos, skill => skill.id == message.old_id, PerBonusData.Of(message.new_id));
        Guild.m_roleDevote = message.devote;
        UIEventManager.instance.OnEvent(UIEventEnum.GuildSkillsChanged);
    }

    [MessageHandler]
    static void processergs2c_league_lv_cjg(gs2c_league_lv_cjg message)
    {
        Swap(Guild.m_cjgInfos, bonus => bonus.id == message.old_id, CollecBonusData.Of(message.new_id));
        if (message.fund is [var fund, ..])
            Guild.m_fund = fund;
        UIEventManager.instance.OnEvent(UIEventEnum.GuildBonusesChanged);
        UIEventManager.instance.OnEvent(UIEventEnum.GuildDataChanged);
    }

    [MessageHandler]
    static void Processergs2c_get_leagueshop_items(gs2c_get_leagueshop_items message)
    {
        Guild.InitShopInfo(message);
        UIEventManager.instance.OnEvent(UIEventEnum.GuildShopChanged);
    }

    [MessageHandler]
    static void processergs2c_leagueshop_buy(gs2c_leagueshop_buy message)
    {
        foreach (var offer in Guild.m_guildShop.Where(offer => offer.m_id == message.shop_id))
            offer.m_limit = message.left_num;
        Guild.m_roleDevote = message.left_devote;
        UIEventManager.instance.OnEvent(UIEventEnum.GuildShopChanged);
    }

    /// <summary>Without a successor the entry is left out.</summary>
    static void Swap<T>(List<T> entries, Predicate<T> isOld, T? successor) where T : class
    {
        if (successor is null)
            entries.RemoveAll(isOld);
        else
            for (int i = 0; i < entries.Count; i++)
                if (isOld(entries[i]))
                    entries[i] = successor;
    }
}
