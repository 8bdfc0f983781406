namespace Willowgate.PracticeServer;

/// <summary>Donations, level-ups, the shop, bonuses and skills.</summary>
sealed class GuildBuildingsFeature : IServerFeature
{
    const string NoFunds = "帮会资金不足", NoContribution = "帮会贡献不足", AtTop = "已经达到最高等级", LowBuilding = "建筑等级不足";

    public void Register(Server server)
    {
        server.OnGuild<c2gs_devote_league>(GuildRank.Member, Donate);
        server.OnGuild<c2gs_level_up_league>(GuildRank.ViceLeader, RaiseGuild);
        server.OnGuild<c2gs_level_up_leaguebuilding>(GuildRank.ViceLeader, RaiseBuilding);
        server.OnGuild<c2gs_league_lv_cjg>(GuildRank.ViceLeader, RaiseBonus);
        server.OnGuild<c2gs_league_lv_building_skill>(GuildRank.Member, RaiseSkill);
        server.OnGuild<c2gs_leagueshop_buy>(GuildRank.Member, Buy);
        server.ReplyGuild<c2gs_get_leagueshop_items>(Offers);
        server.ReplyGuild<c2gs_league_open_building_skill>(static (session, _) =>
        {
            var reply = new gs2c_league_open_building_skill();
            reply.skill_ids.AddRange(session.Of<Membership>().Skills);
            return reply;
        });
        server.DayBegan += SpendFunds;
    }

    /// <summary>A leader whom nobody plays raises one thing a day: it is what the members donate for.</summary>
    static void SpendFunds(Session session)
    {
        if (session.Of<Membership>().Guild is not { Leader: { Played: null } leader } guild)
            return;
        bool isRaised = guild.Bonuses.Exists(id => RaiseBonus(session, guild, new() { id = id }) is null)
            || guild.Buildings.Keys.Any(type => RaiseBuilding(session, guild, new() { buildingtype = type }) is null)
            || RaiseGuild(session, guild, new()) is null;
        if (isRaised)
            guild.Tell($"{leader.Name}动用帮会资金，完成了一次升级");
    }

    static string? Donate(Session session, Guild guild, c2gs_devote_league request)
    {
        var self = session.Of<Membership>();
        if (DonationDefManager.GetDataByID(request.type) is not { } row || self.Donations >= guild.Row.m_devote_times)
            return "今日的捐献次数已用完";
        if (!session.TryPay(new Goods(row.m_costtype, row.m_cost)))
            return $"{ItemDefManager.NameOf(row.m_costtype)}不足";
        self.Donations++;
        self.Earn(row.m_get2);
        guild.AddFund(row.m_get1);
        guild.Tell($"{self.Member!.Name}为帮会捐献了{row.m_get1}资金");
        return session.Done(new gs2c_devote_league
        {
            league_fund = guild.Fund, devote = self.Contribution,
            total_devote = self.Member.TotalContribution
        });
    }

    static string? RaiseGuild(Session session, Guild guild, c2gs_level_up_league request)
    {
        if (LeagueDefManager.GetDataByID(guild.Level + 1) is null)
            return AtTop;
        if (guild.Fund < guild.Row.m_level_up_fund)
            return NoFunds;
        guild.Fund -= guild.Row.m_level_up_fund;
        guild.Level++;
        return session.Done(new gs2c_level_up_league { level = guild.Level, max_count = guild.Row.m_max_num, fund = guild.Fund });
    }

    static string? RaiseBuilding(Session session, Guild guild, c2gs_level_up_leaguebuilding request)
    {
        int type = request.buildingtype, level = guild.Buildings.GetValueOrDefault(type);
        if (level >= guild.Level
            || LeagueBuildingDefManager.data.Values.FirstOrDefault(row => row.m_type == type && row.m_up_need_lv == level) is not { } row)
            return "建筑等级不能超过帮会等级";
        if (guild.Fund < row.m_up_needs)
            return NoFunds;
        guild.Fund -= row.m_up_needs;
        guild.Buildings[type]++;
        guild.ApplyEffects();
        return session.Done(new gs2c_level_up_leaguebuilding
        {
            buildingtype = type, buildinglevel = guild.Buildings[type],
            fund = guild.Fund
        });
    }

    static string? RaiseBonus(Session session, Guild guild, c2gs_league_lv_cjg request)
    {
        int place = guild.Bonuses.IndexOf(request.id);
        if (place < 0 || League_cjgDefManager.GetDataByID(request.id) is not { m_next_id: not 0 } row)
            return AtTop;
        if (guild.Buildings[Guild.BonusHall] < row.m_limit_lv)
            return LowBuilding;
        if (guild.Fund < row.m_cost)
            return NoFunds;
        guild.Fund -= row.m_cost;
        guild.Bonuses[place] = row.m_next_id;
        guild.ApplyEffects();
        return session.Done(new gs2c_league_lv_cjg { old_id = row.m_id, new_id = row.m_next_id, fund = { guild.Fund } });
    }

    static string? RaiseSkill(Session session, Guild guild, c2gs_league_lv_building_skill request)
    {
        var self = session.Of<Membership>();
        int place = self.Skills.IndexOf(request.skill_id);
        if (place < 0 || League_skillDefManager.GetDataByID(request.skill_id) is not { m_next_id: not 0 } row)
            return AtTop;
        if (guild.Buildings[Guild.SkillHall] < row.m_building_lv || session.Of<Role>().Level < row.m_player_lv)
            return "等级不足";
        if (self.Contribution < row.m_devote_cost)
            return NoContribution;
        if (!session.TryPay([new Goods(Purse.Coin, row.m_coin_cost), .. Goods.Parse(row.m_item_cost)]))
            return "金币或材料不足";
        self.Contribution -= row.m_devote_cost;
        self.Skills[place] = row.m_next_id;
        self.ApplyEffects();
        return session.Done(new gs2c_league_lv_building_skill { old_id = row.m_id, new_id = row.m_next_id, devote = self.Contribution });
    }

    static IMessage Offers(Session session, Guild guild)
    {
        var reply = new gs2c_get_leagueshop_items { refresh_time = Server.UnixSeconds(session.Server.LocalTime.Date.AddDays(1)) };
        reply.league_shop_items.AddRange(LeagueshopforsellDefManager.data.Values.Where(row => row.m_level <= guild.Buildings[Guild.Shop])
            .Select(row =>
            new league_shop_item
            {
                shop_id = row.m_id, item_data_id = row.m_itemId, price = row.m_price, sell_price = row.m_sellprice,
                limit = Left(session, row),
            }));
        return reply;
    }

    static int Left(Session session, LeagueshopforsellDef offer) =>
        offer.m_limit - session.Of<Membership>().Purchases.GetValueOrDefault(offer.m_id);

    static string? Buy(Session session, Guild guild, c2gs_leagueshop_buy request)
    {
        var self = session.Of<Membership>();
        if (LeagueshopforsellDefManager.GetDataByID(request.shop_id) is not { } row || row.m_level > guild.Buildings[Guild.Shop])
            return LowBuilding;
        if (request.num < 1 || request.num > Left(session, row))
            return "库存不足";
        if (self.Contribution < row.m_sellprice * request.num)
            return NoContribution;
        if (!session.Give(new Goods(row.m_itemId, request.num)))
            return Bag.NoRoomIn(Bag.KindOf(row.m_itemId));
        self.Contribution -= row.m_sellprice * request.num;
        self.Purchases[row.m_id] = self.Purchases.GetValueOrDefault(row.m_id) + request.num;
        return session.Done(new gs2c_leagueshop_buy { shop_id = row.m_id, left_num = Left(session, row), left_devote = self.Contribution });
    }
}
