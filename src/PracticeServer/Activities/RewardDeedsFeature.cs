namespace Willowgate.PracticeServer;

/// <summary>What moves reward activities on besides claims: recharges, spending, first kills, funds, codes,
/// and the ends of ranking and bowl.</summary>
sealed class RewardDeedsFeature : IServerFeature
{
    const int BowlShare = 10;
    const string Code = "WILLOW", CodeGift = "2,100;20202,1,1;80001,5,1";

    static readonly Activity_Type[] s_funds = [Activity_Type.GrowthFund, Activity_Type.Financial, Activity_Type.Reincation];

    public void Register(Server server)
    {
        server.Deed += OnDeed;
        server.Activities.Changed += activity =>
        {
            if (activity.Kind == Activity_Type.ReinRank && server.Activities.SecondsLeft(activity.m_iD) == 0)
                server.ForEachRole(session => MailRankPrize(session, activity));
            else if (activity.m_iD == PrizeRules.Bowl && !server.Activities.IsOpen(PrizeRules.Bowl))
                server.ForEachRole(session => MailBowl(session, activity));
        };
        server.Ignore<c2gs_is_rushval>();
        server.On<c2gs_buy_fund>(BuyFund);
        server.OnNpcOperation(NpcOperation.AskCastleSchedule, static (session, _) =>
            session.Send(new gs2c_get_string_value { value = "每周三、周六 20:00 - 21:00" }));
        server.OnNpcOperation(NpcOperation.RedeemCode, Redeem);
        server.Command("recharged", "counts a recharge option as paid, without its gold", static (Session session, int option) =>
            session.Did(
            DeedKind.Paid, option,
            RushValDefManager.GetDataByID(option)?.m_realMoney ?? throw new CommandException($"there is no option {option}")));
    }

    static void OnDeed(Deed deed)
    {
        var (session, book) = (deed.Session, deed.Session.Of<RewardBook>());
        switch (deed.Kind)
        {
            case DeedKind.Paid when RushValDefManager.GetDataByID((int)deed.Id) is { } option:
                OnPaid(session, option);
                break;
            case DeedKind.Spent when deed.Id == Purse.Gold:
                int before = book.GoldSpent / BowlShare;
                book.GoldSpent += (int)deed.Count;
                book.Bowl += session.Server.Activities.HasEnded(PrizeRules.Bowl) ? 0 : book.GoldSpent / BowlShare - before;
                PrizeRules.Report(session, Activity_Type.TotalExpend, Activity_Type.TreasureBowlTable);
                break;
            case DeedKind.Killed or DeedKind.Wore when book.Firsts.Add((deed.Kind, deed.Id)):
                PrizeRules.Report(session, deed.Kind == DeedKind.Killed ? Activity_Type.FirstKill : Activity_Type.FirstEquip);
                break;
            case DeedKind.Levelled or DeedKind.Raised:
                PrizeRules.Report(session, [.. s_funds, Activity_Type.LevelCompetition]);
                break;
        }
    }

    static void OnPaid(Session session, RushValDef option)
    {
        var book = session.Of<RewardBook>();
        session.Send(new gs2c_rushval_reported
        {
            productTypes = $"{option.m_type}", productName = option.m_name, productID = $"{option.m_id}", productCount = 1,
            moneys = option.m_realMoney,
            PayChannel = "practice", currency = "CNY", cpOrderID = "",
        });
        book.Recharged += option.m_realMoney;
        book.RechargedToday += option.m_realMoney;
        book.LargestRecharge = Math.Max(book.LargestRecharge, option.m_realMoney);
        book.FreeDraws++;
        PayRebate(session, option);
        PrizeRules.Report(session, Activity_Type.SingleRushValCheck, Activity_Type.TotalRushValCheck, Activity_Type.DailyRushValCheck,
            Activity_Type.DailyTotalCheck, Activity_Type.TopUpRebateRushValTable);
        foreach (var activity in ActivityDefManager.data.Values)
            // A pack may be paid for after its offer has ended.
            if (activity.Kind is Activity_Type.SpecialPreferential or Activity_Type.BuyEverDay)
                GivePacks(session, activity, option.m_id);
            else if (activity.Kind == Activity_Type.HolidayGift && session.Server.Activities.IsOpen(activity.m_iD))
                session.Send(LotteryFeature.State(session, activity));
    }

    static void PayRebate(Session session, RushValDef option)
    {
        var book = session.Of<RewardBook>();
        int place = RushValDefManager.data.Values.Count(row => row.m_type == 0 && row.m_id <= option.m_id);
        if (option.m_type != 0 || !session.Server.Activities.IsOpen(PrizeRules.Rebate) || (book.Rebates >> place & 1) != 0)
            return;
        book.Rebates |= 1 << place;
        session.Give(new Goods(Purse.Gold,
            option.m_gameMoney * (Cells.Numbers(ActivityDefManager.GetDataByID(PrizeRules.Rebate)!.m_args)[0][0] - 100) / 100));
    }

    /// <summary>The pack that the option pays, or all paid packs of its page. What is paid for and does not
    /// fit into the bag comes by mail.</summary>
    static void GivePacks(Session session, ActivityDef activity, int option)
    {
        int page = Array.FindIndex(Cells.Numbers(activity.m_notice), entry => entry[0] == option);
        var packs = Prize.Of(session, activity).FindAll(pack => activity.Kind == Activity_Type.SpecialPreferential
            ? pack.Row.m_param1 == 0 && pack.Row.m_param2 == option
            // The whole page has a currency there, whose number may be that of an option.
            : !PrizeRules.IsWholePage(pack)
                && (pack.Row.m_param1 == option || (pack.Row.m_param1 > 0 && (pack.Index - 1) / ActivitiesFeature.PacksOfPage == page)));
        if (packs.Count == 0)
            return;
        Goods[] rewards = [.. packs.SelectMany(pack => pack.Rewards)];
        if (!session.Give(rewards))
            session.Mail(activity.m_des, "背包已满，所购礼包随信奉上。", rewards);
        packs.ForEach(PrizeRules.Take);
        PrizeRules.Report(session, activity);
    }

    /// <summary>The level ranking has ended: a role gets the prize of its band, once.</summary>
    static void MailRankPrize(Session session, ActivityDef activity)
    {
        int rank = session.Server.Shared<Boards>().Rank(session, static row => row.level).MyRank;
        var bands = Prize.Of(session, activity);
        if (bands.Exists(band => band.Taken > 0)
            || bands.Find(band => band.Row.m_param1 <= rank && rank <= band.Row.m_condition) is not { } won)
            return;
        won.Taken++;
        session.Mail(activity.m_des, $"少侠名列等级榜第{rank}名，奖励随信奉上。", won.Rewards);
    }

    /// <summary>The days for claiming it are over: what is still in the bowl belongs to the role all the same.</summary>
    static void MailBowl(Session session, ActivityDef activity)
    {
        var bowl = Prize.Of(session, activity)[0];
        if (PrizeRules.IsUsedUp(bowl) || bowl.Book.Bowl == 0)
            return;
        bowl.Taken++;
        session.Mail(activity.m_des, "活动已经结束，盆中元宝随信奉还。", new Goods(Purse.Gold, bowl.Book.Bowl));
    }

    static void BuyFund(Session session, c2gs_buy_fund request)
    {
        var funds = session.Of<RewardBook>().Funds;
        if (session.Refusal != 0 || ActivityDefManager.GetDataByID(request.id) is not { } fund || !s_funds.Contains(fund.Kind)
            || !session.Server.Activities.IsOpen(request.id) || funds.Contains(request.id)
            || Cells.Numbers(fund.m_args) is not [[var vip, var price, _]])
            session.Tip("现在不能购买这项基金");
        else if (session.Of<Progress>()[Property_Type.VipLevel] < vip)
            session.Tip($"达到VIP{vip}才能购买");
        else if (!session.TryPay(new Goods(Purse.Gold, price)))
            session.AnswerNpc(NpcResult.CostNotEnough);
        else
        {
            funds.Add(request.id);
            PrizeRules.Report(session, fund);
        }
    }

    static void Redeem(Session session, string code)
    {
        var book = session.Of<RewardBook>();
        if (code.Trim() != Code)
            session.Tip(code.Trim() == "" ? "请先输入兑换码" : "兑换码不正确");
        else if (book.HasUsedCode)
            session.Tip("这个兑换码已经用过了");
        else if (!session.Give(CodeGift))
            session.Tip(session.NoRoomFor(Goods.Parse(CodeGift)));
        else
        {
            book.HasUsedCode = true;
            session.AnswerNpc(NpcResult.Exchanged);
        }
    }
}
