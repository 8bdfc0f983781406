namespace Willowgate.PracticeServer;

/// <summary>The castle war's times, applicants, awards and prizes. No war changes the holder; the command `castle` does.</summary>
sealed class CastleWarFeature : IServerFeature
{
    enum Order { Holder, Award }

    const int ApplyUntilHour = 19, BeginHour = 20, EndHour = 21;
    const int AwardCoins = 50_000;

    /// <summary>It pays for the first war.</summary>
    const int PrizeActivity = 60;

    /// <summary>Of the donations, the holder's side gets so much and the others the rest, each shared by those in the ring.</summary>
    const int WinnersPercent = 70, FightersOfSide = 7;

    /// <summary>A role's awards. Those that it has not earned are missing.</summary>
    sealed class Awards : Dictionary<CastleAward, CastleAwardState>;

    /// <summary>What each guild has put up with its applications.</summary>
    readonly Dictionary<Guild, int> _applicants = [];
    string _holder = "听涛阁";

    public void Register(Server server)
    {
        server.On<c2gs_castle_war_host>((session, _) => session.Send(State(session)));
        server.Reply<c2gs_apply_castle_war, gs2c_apply_castle_war>(Apply);
        server.Reply<c2gs_castle_war_apply_list, gs2c_castle_war_apply_list>(Applicants);
        server.Reply<c2gs_get_castle_war_award, gs2c_get_castle_war_award>(Claim);
        server.OnNpcOperation(NpcOperation.AskCastleHolder, (session, _) => SendHolder(session));
        server.Deed += deed =>
        {
            if (deed.Kind == DeedKind.FoughtForCastle)
                PayFighter(deed.Session);
        };
        server.Command("castle", "holder NAME: that guild takes the castle; award 1-4: the hero can claim it", Type);
    }

    void SendHolder(Session session) =>
        session.Send(new gs2c_update_castle_info { id = session.Server.Shared<Guilds>().Find(_holder)?.Id ?? 0, league_name = _holder });

    void Type(Session session, Order order, string value)
    {
        if (order == Order.Holder)
        {
            MailPrizes(session.Server, winner: value);
            _holder = value;
            SendHolder(session);
            return;
        }
        int award = int.TryParse(value, out int number) ? number : 0;
        CommandException.ThrowIfOutside(award, (int)CastleAward.Holder, (int)CastleAward.Daily);
        session.Of<Awards>()[(CastleAward)award] = CastleAwardState.Claimable;
        session.Send(State(session));
    }

    /// <summary>The guild that held the castle and the other applicants have lost.</summary>
    void MailPrizes(Server server, string winner)
    {
        foreach (var session in server.Playing)
            if (session.Of<Membership>().Guild is { } guild
                && (guild.Name == winner || guild.Name == _holder || _applicants.ContainsKey(guild)))
                MailPrize(session, hasWon: guild.Name == winner);
    }

    /// <summary>Once for each role.</summary>
    static void MailPrize(Session session, bool hasWon)
    {
        var activity = ActivityDefManager.GetDataByID(PrizeActivity)!;
        var prizes = Prize.Of(session, activity);
        if (!session.Server.Activities.IsOpen(PrizeActivity) || prizes.Exists(prize => prize.Taken > 0))
            return;
        var earned = prizes[hasWon ? 0 : 1];
        earned.Taken++;
        session.Mail(activity.m_des, hasWon ? "贵帮夺得柳门城关，奖励随信奉上。" : "贵帮虽未夺得城关，参战之功仍有赏赐。", earned.Rewards);
    }

    void PayFighter(Session session)
    {
        string guild = session.Of<Role>().Guild;
        bool hasWon = guild == _holder;
        if (guild.Length > 0)
            MailPrize(session, hasWon);
        var donations = session.Server.Shared<CastleDonations>();
        int part = donations.Total * (hasWon ? WinnersPercent : 100 - WinnersPercent) / 100 / FightersOfSide;
        donations.Total -= part;
        session.Mail("城防司库", "夺城战的赏金已按七三分给胜负双方，这是你的一份。", new Goods(Purse.Gold, part));
    }

    gs2c_castle_war_host State(Session session)
    {
        var (server, guild, awards) = (session.Server, session.Of<Membership>().Guild, session.Of<Awards>());
        var holder = server.Shared<Guilds>().Find(_holder);
        var state = new gs2c_castle_war_host
        {
            self_position = (int)(guild is null ? CastleSide.None : guild == holder ? CastleSide.Holder : CastleSide.Loser),
            host_league_name = _holder, host_player_name = holder?.Leader.Name ?? "", war_round = server.Day,
            host_player_award = StateOf(CastleAward.Holder), winer_award = StateOf(CastleAward.Winner),
            loser_award = StateOf(CastleAward.Loser), host_league_daily_award = StateOf(CastleAward.Daily),
            activity_state = server.LocalTime.Hour == BeginHour ? 1 : 0,
            apply_state = guild is not null && _applicants.ContainsKey(guild) ? 1 : 0, end_apply_time = At(ApplyUntilHour),
            castle_begin_time = At(BeginHour), castle_end_time = At(EndHour),
            devote_num = guild is null ? 0 : _applicants.GetValueOrDefault(guild),
        };
        state.winer_players.AddRange((holder?.Members ?? []).Take(3)
            .Select(member => new winer_player { name = member.Name, career = member.Career }));
        return state;

        int StateOf(CastleAward award) => (int)awards.GetValueOrDefault(award);
        int At(int hour) => Server.UnixSeconds(server.LocalTime.Date.AddHours(hour));
    }

    gs2c_apply_castle_war Apply(Session session, c2gs_apply_castle_war request)
    {
        if (session.Of<Membership>() is not { Guild: { } guild, Rank: not GuildRank.Member })
            return new() { ret_code = (int)CastleApplication.NoOfficer };
        if (session.Server.LocalTime.Hour >= ApplyUntilHour)
            return new() { ret_code = (int)CastleApplication.TooLate };
        return new() { num = _applicants[guild] = _applicants.GetValueOrDefault(guild) + Math.Max(request.num, 0) };
    }

    gs2c_castle_war_apply_list Applicants(Session session, c2gs_castle_war_apply_list request)
    {
        var reply = new gs2c_castle_war_apply_list();
        foreach (var (guild, stake) in _applicants)
            reply.apply_list.Add(new()
            {
                name = guild.Name, level = guild.Level, fight = guild.Power, count = guild.Members.Count, max_count = guild.Row.m_max_num,
                item_num = stake,
            });
        return reply;
    }

    static gs2c_get_castle_war_award Claim(Session session, c2gs_get_castle_war_award request)
    {
        var (awards, award) = (session.Of<Awards>(), (CastleAward)request.type);
        bool isGiven = awards.GetValueOrDefault(award) == CastleAwardState.Claimable && session.Give(new Goods(Purse.Coin, AwardCoins));
        if (isGiven)
            awards[award] = CastleAwardState.Claimed;
        return new() { type = request.type, ret_code = isGiven ? 0 : 1 };
    }
}
