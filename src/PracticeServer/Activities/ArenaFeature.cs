namespace Willowgate.PracticeServer;

/// <summary>A role's own ladder, with its challenges and its record.</summary>
public sealed class ArenaLadder
{
    public const int ChallengesPerDay = 5;

    public int Rank { get; set; } = Boards.MostRows + 1;
    public int Challenges { get; set; } = ChallengesPerDay;
    public int Bought { get; set; }
    public List<challenge_msg> Record { get; } = [];

    /// <summary>Why casts of its mirrors were refused.</summary>
    public List<string> Faults { get; } = [];

    internal int Day { get; set; }

    /// <summary>The others by rank, without the role.</summary>
    internal List<Neighbour> Others { get; } = [];

    /// <summary>The ranks on offer, the weakest opponent first.</summary>
    internal int[] Offered { get; set; } = [];
    internal Duel? Duel { get; set; }

    internal Neighbour At(int rank) => Others[rank < Rank ? rank - 1 : rank - 2];

    /// <summary>After a win the two change places, if the opponent stood higher. Returns the places gained.</summary>
    internal int Overtake(int rank)
    {
        if (rank > Rank)
            return 0;
        var (beaten, gained) = (At(rank), Rank - rank);
        Others.Remove(beaten);
        Others.Insert(Rank - 2, beaten);
        (Rank, Offered) = (rank, []);
        return gained;
    }
}

/// <summary>The arena's window and the way to its stage. `Duel` has the fight.</summary>
sealed class ArenaFeature : IServerFeature
{
    public enum Outcome { Win, Lose, Left }

    const int Ticket = 20000201, SampleRank = 20, Offers = 3, OfferedSpan = 9;

    readonly Random _random = new(30);

    public void Register(Server server)
    {
        server.Furnishing += Furnish;
        server.On<c2gs_open_arena>((session, _) => SendLadder(session));
        server.Reply<c2gs_change_arena, gs2c_change_arena>((session, _) =>
        {
            LadderOf(session).Offered = [];
            var message = new gs2c_change_arena();
            message.players.AddRange(Opponents(session));
            return message;
        });
        server.On<c2gs_buy_challenge_arena>(static (session, _) => Buy(session));
        server.On<c2gs_begin_start_arena>(static (session, request) => Challenge(session, request.rank));
        server.On<c2gs_start_arena>(static (session, _) => session.Of<Travel>().Complete(TravelKind.Arena));
        server.On<c2gs_mirror_move>(static (session, request) =>
            MirrorOf(session, request.mirror_id)?.RunTo(Ground.FromWire(request.pos_x, request.pos_y)));
        server.On<c2gs_mirror_stop_move>(static (session, request) =>
            MirrorOf(session, request.mirror_id)?.StopAt(Ground.FromWire(request.pos_x, request.pos_y)));
        server.On<c2gs_mirror_use_skill>(static (session, request) => MirrorOf(session, request.mirror_id)?.Cast(session, request));
        server.Entered += static session => StartDay(session);
        server.TimeChanged += session =>
        {
            if (StartDay(session))
                SendLadder(session);
        };
        // Before anything begins for the role where it has gone.
        server.Arrived += static session => session.Of<ArenaLadder>().Duel?.EndIfOver(session);
        server.Left += static session => session.Of<ArenaLadder>().Duel?.Abandon(session);
        server.Command("arena", "wins or loses the fight, or sets the challenges left", Command);
    }

    void Command(Session session, Outcome what, int count = 0)
    {
        if (what != Outcome.Left)
        {
            if (LadderOf(session).Duel is not { } duel)
                throw new CommandException("there is no fight");
            duel.End(what == Outcome.Win);
            return;
        }
        LadderOf(session).Challenges = Math.Max(count, 0);
        SendLadder(session);
    }

    static void Furnish(Session session, SampleRole sample)
    {
        if (sample == SampleRole.New)
            return;
        var ladder = session.Of<ArenaLadder>();
        string name = session.Of<Role>().Name;
        ladder.Rank = SampleRank;
        ladder.Record.AddRange(
        [
            new() { name = name, mirror_name = "松间客", win = 1, rank = 6 }, new() { name = "", mirror_name = "江晚照", rank = -2 },
            new() { name = name, mirror_name = "韩铁衣" }, new() { name = "", mirror_name = "燕归来", win = 1 },
        ]);
        session.Give(new Goods(Ticket));
    }

    static ArenaLadder LadderOf(Session session)
    {
        var ladder = session.Of<ArenaLadder>();
        if (ladder.Others.Count == 0)
            ladder.Others.AddRange(session.Server.Shared<Boards>().Players.OrderByDescending(player => player.Level));
        return ladder;
    }

    /// <summary>A new day renews the challenges, and mails the rewards of its band to a role that has
    /// ever fought. False on the same day.</summary>
    static bool StartDay(Session session)
    {
        var (ladder, today) = (session.Of<ArenaLadder>(), session.Server.Day);
        if (ladder.Day == today)
            return false;
        var band = ArenaDefManager.data.Values.FirstOrDefault(row => row.m_min_rank <= ladder.Rank && ladder.Rank <= row.m_max_rank);
        if (band is not null && ladder.Day > 0 && ladder.Day < today && ladder.Record.Count > 0)
            session.Mail("竞技场排名奖励", $"少侠昨日位列竞技场第{ladder.Rank}名，奖励随信奉上。", Goods.Parse(band.m_items));
        ladder.Day = today;
        ladder.Challenges = ArenaLadder.ChallengesPerDay;
        ladder.Bought = 0;
        return true;
    }

    static MirrorEntity? MirrorOf(Session session, long id) =>
        session.Of<ArenaLadder>().Duel?.Mirror is { } mirror && mirror.Id == id ? mirror : null;

    void SendLadder(Session session)
    {
        var ladder = LadderOf(session);
        var message = new gs2c_open_arena { challenges = ladder.Challenges, my_rank = ladder.Rank, buy_challenges = ladder.Bought };
        message.players.AddRange(Opponents(session));
        message.msg.AddRange(ladder.Record.TakeLast(Boards.PageRows));
        session.Send(message);
    }

    /// <summary>From the places above the role; at the top of the ladder, from those below too.</summary>
    IEnumerable<challenge_player> Opponents(Session session)
    {
        var ladder = LadderOf(session);
        if (ladder.Offered.Length == 0)
        {
            int first = Math.Max(ladder.Rank - OfferedSpan, 1), last = Math.Max(ladder.Rank, Offers + 1);
            int[] ranks = [.. Enumerable.Range(first, last - first + 1).Where(rank => rank != ladder.Rank)];
            _random.Shuffle(ranks);
            ladder.Offered = [.. ranks.Take(Offers).OrderDescending()];
        }
        return ladder.Offered.Select((rank, offer) => (Rank: rank, Player: ladder.At(rank), Strength: MirrorStrength.Offers[offer]))
            .Select(one =>
            new challenge_player
            {
                rank = one.Rank, player_id = one.Player.Id, name = one.Player.Name, level = one.Player.Level, career = one.Player.Sex,
                fight = one.Strength.PowerAgainst(session), coat = one.Player.Coat, weapon = one.Player.Weapon, wing = one.Player.Wings,
            });
    }

    static void Buy(Session session)
    {
        var (ladder, settings) = (LadderOf(session), GlobalVariableDefManager.GetDataByID(1)!);
        bool hasTicket = session.Refusal == 0 && session.TryPay(new Goods(Ticket));
        if (!hasTicket && ladder.Bought >= EntryOf(settings.m_arena_vipbuycount, (int)session.Of<Progress>()[Property_Type.VipLevel]))
            session.Tip("今日购买次数已达上限");
        else if (session.Refusal != 0)
            session.AnswerNpc(NpcResult.CostNotEnough);
        else if (hasTicket || session.TryPayOrTip(new Goods(Purse.Gold, EntryOf(settings.m_arena_buyprice, ladder.Bought))))
        {
            ladder.Challenges++;
            ladder.Bought += hasTicket ? 0 : 1;
            session.Send(new gs2c_buy_challenge_arena { buy_challenges = ladder.Bought });
        }

        static int EntryOf(string list, int index) => Cells.Numbers(list).Take(index + 1).Last()[0];
    }

    static void Challenge(Session session, int rank)
    {
        var ladder = LadderOf(session);
        int offer = Array.IndexOf(ladder.Offered, rank);
        var map = MapDefManager.GetDataByID(session.Of<RoleLocation>().Map);
        string? refusal = map is { Kind: not Map_Type.World_Map } ? $"请先离开{map.m_name}，再来挑战"
            : offer < 0 || ladder.Challenges < 1 || ladder.Duel is not null || session.Refusal != 0 ? "现在无法挑战"
            : null;
        if (refusal is not null)
        {
            session.Tip(refusal);
            return;
        }
        session.Of<Travel>().Announce(TravelKind.Arena, Duel.Stage,
            arrived: () => new Duel(session, rank, MirrorStrength.Offers[offer]).Begin(),
            announcement: static at =>
                new gs2c_begin_start_arena { map_data_id = Duel.Stage, x = Ground.Wire(at.X), y = Ground.Wire(at.Z) });
    }
}
