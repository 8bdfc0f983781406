namespace Willowgate.PracticeServer;

/// <summary>A wheel costs what its `m_notice` names; one without a cost takes free draws.</summary>
sealed class LotteryFeature : IServerFeature
{
    readonly Random _random = new(24);

    public void Register(Server server) => server.On<c2gs_holidygift_lottery>((session, request) =>
    {
        if (ActivityDefManager.GetDataByID(request.id) is not { Kind: Activity_Type.HolidayGift } wheel)
            return;
        Goods[] won = (LotteryRequest)request.type switch
        {
            LotteryRequest.DrawOne => Draw(session, wheel, 1),
            LotteryRequest.DrawTen => Draw(session, wheel, 10),
            _ => [],
        };
        var reply = State(session, wheel);
        reply.rewards.AddRange(won.Select(goods => new properity { id = goods.Id, value = goods.Count }));
        session.SendSurely(reply);
    });

    public static gs2c_holidygift_lottery State(Session session, ActivityDef wheel)
    {
        var book = session.Of<RewardBook>();
        var state = new gs2c_holidygift_lottery
        {
            id = wheel.m_iD, score = book.Scores.GetValueOrDefault(wheel.m_iD), freetime = wheel.m_notice.Length == 0 ? book.FreeDraws : 0,
        };
        state.flags.AddRange(PrizeRules.States(Prize.Of(session, wheel)));
        return state;
    }

    Goods[] Draw(Session session, ActivityDef wheel, int draws)
    {
        var book = session.Of<RewardBook>();
        var won = _random.GetItems(Goods.Parse(wheel.m_args), draws);
        Goods[] cost = [.. Goods.Parse(wheel.m_notice).Select(goods => goods with { Count = goods.Count * draws })];
        int freeDraws = cost.Length == 0 ? draws : 0;
        if (session.Refusal != 0 || !session.Server.Activities.IsOpen(wheel.m_iD))
            session.Tip("活动尚未开启");
        else if (!session.HasRoomFor(won))
            session.Tip(session.NoRoomFor(won));
        else if (book.FreeDraws < freeDraws)
            session.Tip("抽奖次数不足");
        else if (session.TryPayOrTip(cost))
        {
            book.FreeDraws -= freeDraws;
            book.Scores[wheel.m_iD] = book.Scores.GetValueOrDefault(wheel.m_iD) + draws;
            session.Give(won);
            return won;
        }
        return [];
    }
}
