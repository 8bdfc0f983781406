namespace Willowgate.PracticeServer;

/// <summary>The two activities whose prizes are claimed by rank: the contest of power, and the recharge ranking.</summary>
sealed class RankingPrizesFeature : IServerFeature
{
    /// <summary>The activity whose id is the number of its kind.</summary>
    const int RechargeRanking = (int)Activity_Type.RechargeRushValRanking;

    const int Done = 0, NotDue = 2;

    /// <summary>What the first neighbours have recharged.</summary>
    static readonly int[] s_recharges = [1296, 648, 35, 30, 30, 24, 18, 12, 12, 6, 6, 6];

    public void Register(Server server)
    {
        server.Reply<c2gs_rank_reward_info, gs2c_rank_reward_info>(static (session, request) =>
            ActivityDefManager.GetDataByID(request.id) is { Kind: Activity_Type.PowerContest } activity ? Bands(session, activity) : null);
        server.Activities.ClaimsOfKind[Activity_Type.PowerContest] = static (session, activity, index) =>
            Claim(session, activity, index, ByPower(session).MyRank);
        server.Activities.ClaimsOfKind[Activity_Type.RechargeRushValRanking] = static (session, activity, index) =>
            session.Server.Activities.HasEnded(activity.m_iD) && Prize.Of(session, activity).TrueForAll(static band => band.Taken == 0)
                ? Claim(session, activity, index, RechargeRankOf(session))
                : NotDue;

        server.Entered += SendRecharges;
        server.TimeChanged += SendRecharges;
        server.Deed += static deed =>
        {
            // The payment is booked by another listener of this deed.
            if (deed.Kind == DeedKind.Paid)
                deed.Session.After(0, SendRecharges);
        };
        server.Activities.Changed += activity =>
        {
            foreach (var session in activity.m_iD == RechargeRanking ? server.Playing : [])
                SendRecharges(session);
        };
    }

    static Board ByPower(Session session) => session.Server.Shared<Boards>().Rank(session, static row => row.fight);

    /// <summary>Whoever has climbed since his last prize gets that of the higher band too; whoever has fallen gets no other.</summary>
    static bool IsDue(List<Prize> bands, Prize band, int rank) =>
        band.Row.m_param1 <= rank && rank <= band.Row.m_condition && bands.Take(band.Index).All(static higher => higher.Taken == 0);

    /// <summary>The holder of a band is the one on its first place.</summary>
    static gs2c_rank_reward_info Bands(Session session, ActivityDef activity)
    {
        const int Not = 0, Can = 1, Claimed = 2;
        var (board, message) = (ByPower(session), new gs2c_rank_reward_info { id = activity.m_iD });
        var bands = Prize.Of(session, activity);
        message.reward_list.AddRange(bands.Select(band => new reward_info
        {
            index = band.Index, name = board.Rows.ElementAtOrDefault(band.Row.m_param1 - 1)?.name ?? "",
            state = band.Taken > 0 ? Claimed : IsDue(bands, band, board.MyRank) ? Can : Not,
        }));
        return message;
    }

    static int Claim(Session session, ActivityDef activity, int index, int rank)
    {
        var bands = Prize.Of(session, activity);
        if (bands.ElementAtOrDefault(index - 1) is not { } band || !IsDue(bands, band, rank))
            return NotDue;
        if (!session.Give(band.Rewards))
            return (int)PrizeResult.NoRoom;
        band.Taken++;
        return Done;
    }

    static List<rushval_rank_info> Recharges(Session session)
    {
        var boards = session.Server.Shared<Boards>();
        var payers = s_recharges.Select((amount, index) => (Row: Boards.RowOf(boards.Players[index]), Amount: amount))
            .Prepend((Row: Boards.RowOf(session), Amount: session.Of<RewardBook>().Recharged));
        return
        [
            .. payers.Where(payer => payer.Amount > 0).OrderByDescending(payer => payer.Amount)
            .Select((payer, index) => new rushval_rank_info
            {
                rank = index + 1, name = payer.Row.name!, career = payer.Row.career, fight = payer.Row.fight, level = payer.Row.level,
                totalAmount = payer.Amount,
            }),
        ];
    }

    static int RechargeRankOf(Session session) => Recharges(session).FindIndex(row => row.name == session.Of<Role>().Name) + 1;

    static void SendRecharges(Session session)
    {
        if (!session.Server.Activities.IsOpen(RechargeRanking))
            return;
        var board = new gs2c_rushval_rank_info();
        board.infos.AddRange(Recharges(session));
        session.Send(board);
        int claimed = Prize.Of(session, ActivityDefManager.GetDataByID(RechargeRanking)!).Find(band => band.Taken > 0)?.Index ?? 0;
        session.Send(new gs2c_rushval_rank_charge
        {
            info = new() { name = session.Of<Role>().Name, totalAmount = session.Of<RewardBook>().Recharged, isAward = claimed },
        });
    }
}
