namespace Willowgate.PracticeServer;

/// <summary>VIP levels and their rewards, and the claims of first-recharge gifts and time cards.</summary>
sealed class VipFeature : IServerFeature
{
    const int MallValues = 9;
    const string Tickets = "40000201,2", Scrolls = "90002,1;90003,1";

    public void Register(Server server)
    {
        server.Values.Set(ServerValue.MallTime, 0);
        for (int slot = 0; slot < MallValues; slot++)
            server.Values.Set(ServerValue.MallSales + slot, 0);
        server.Furnishing += Furnish;
        server.Entering += static (session, property) =>
            (property.vip_level, property.total_gold) = (LevelOf(session), (int)session.Of<Progress>()[Property_Type.TotalTreasure]);
        server.Entered += SendState;
        server.TimeChanged += SendState;
        server.DayBegan += static session => session.Of<PlayerValues>().Set(PlayerValue.VipDailyRewards, 0);
        server.OnNpcOperation(NpcOperation.RaiseVipLevel, static (session, level) => session.UnlessRefused(() => LevelUp(session, level)));
        server.Reply<c2gs_get_vip_award, gs2c_get_vip_award>(Claim);
        server.On<c2gs_get_first_rushval_award>(static (session, request) =>
            session.UnlessRefused(() => session.Of<Recharges>().ClaimGift(request.id)));
        server.On<c2gs_get_time_card_daily_gold>(static (session, request) =>
            session.UnlessRefused(() => session.Of<Recharges>().ClaimCard(request.type)));
        server.On<c2gs_distinguished_guest>(static (session, request) =>
            session.Of<PlayerValues>().Set(PlayerValue.VipService, request.type));
        server.Command("vip", "sets the hero's VIP level", static (Session session, int level) =>
        {
            CommandException.ThrowIfOutside(level, 0, VipDefManager.data.Count);
            session.Of<Progress>().Set(Property_Type.VipLevel, level);
        });
    }

    static int LevelOf(Session session) => (int)session.Of<Progress>()[Property_Type.VipLevel];

    static void Furnish(Session session, SampleRole sample)
    {
        if (sample == SampleRole.New)
            return;
        int level = sample switch { SampleRole.Warrior => 6, SampleRole.Mage => 3, _ => 1 };
        session.Of<Progress>().Set(Property_Type.VipLevel, level);
        session.Give(Tickets);
        if (sample == SampleRole.Warrior)
            session.Of<Recharges>().FurnishAsPayer();
        if (sample == SampleRole.Mage)
            session.Give($"{Scrolls};{VipDefManager.GetDataByID(level + 1)!.m_upLevelNum}");
    }

    static void SendState(Session session)
    {
        var values = session.Of<PlayerValues>();
        PlayerValue[] kept =
        [
            PlayerValue.VipLevelRewards, PlayerValue.VipDailyRewards, PlayerValue.VipService,
            .. Enumerable.Range(0, MallValues).Select(static slot => PlayerValue.MallPurchases + slot),
        ];
        values.Set([.. kept.Select(index => (index, values[index]))]);
        session.Of<Recharges>().SendState();
    }

    static string? LevelUp(Session session, string asked)
    {
        int next = LevelOf(session) + 1;
        if (asked != $"{next}" || VipDefManager.GetDataByID(next) is not { } row || !session.TryPay(row.m_upLevelNum))
            return "贵宾令不足";
        session.Of<Progress>().Set(Property_Type.VipLevel, next);
        SendState(session);
        return null;
    }

    static gs2c_get_vip_award? Claim(Session session, c2gs_get_vip_award request)
    {
        var values = session.Of<PlayerValues>();
        var index = request.type == (int)VipAwardKind.Level ? PlayerValue.VipLevelRewards : PlayerValue.VipDailyRewards;
        long bit = 1L << request.vip_level - 1;
        if (request.vip_level > LevelOf(session) || VipDefManager.GetDataByID(request.vip_level) is not { } row
            || (values[index] & bit) != 0)
            session.Tip("未满足领取条件");
        else if (!session.Give(row.m_vipReward))
            session.Tip(session.NoRoomFor(Goods.Parse(row.m_vipReward)));
        else
        {
            values.Set(index, values[index] | bit);
            return new() { type = request.type, vip_level = request.vip_level };
        }
        return null;
    }
}
