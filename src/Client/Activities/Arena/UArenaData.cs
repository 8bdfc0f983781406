namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>All of the arena's data has come, or a fight has ended.</summary>
    public static readonly UIEvent ArenaOpen = new(17001);

    /// <summary>Other opponents have come.</summary>
    public static readonly UIEvent ArenaChangePlayer = new(17002);

    /// <summary>A challenge was bought.</summary>
    public static readonly UIEvent ArenaMsg = new(17003);
}

/// <summary>An opponent on offer.</summary>
public sealed record Challenge_Player(long m_id, string m_name, int m_rank, int m_level, int m_fight, int m_sex, int m_coat, int m_weapon,
    int m_weapon_strong, int m_wing)
{
    /// <summary>On the wire `career` is the sex: 0 a woman, all else a man.</summary>
    public static Challenge_Player Of(challenge_player wire) =>
        new(wire.player_id, wire.name, wire.rank, wire.level, wire.fight, wire.career == 0 ? 0 : 1,
        wire.coat, wire.weapon, wire.weapon_strong, wire.wing);
}

/// <summary>One fight of the record. `m_rank` is the change of place; `m_name` is empty when the player was the one challenged.</summary>
public sealed record Challenge_Msg(string m_name, string m_mirrorname, int m_win, int m_rank)
{
    const int WonText = 70334, LostText = 70335, RoseText = 70336, FellText = 70337, StayedText = 70338;
    const int MovedFormat = 70333, StayedFormat = 70343, ChallengedMovedFormat = 70701, ChallengedStayedFormat = 70702;

    public static Challenge_Msg Of(challenge_msg wire) => new(wire.name, wire.mirror_name, wire.win, wire.rank);

    public string Describe()
    {
        int format = m_name.Length > 0
            ? m_rank != 0 ? MovedFormat : StayedFormat
            : m_rank != 0 ? ChallengedMovedFormat : ChallengedStayedFormat;
        string change = ActivityTexts.Of(m_rank switch { > 0 => RoseText, < 0 => FellText, 0 => StayedText });
        return ActivityTexts.Of(format, Markup.Literal(m_mirrorname), ActivityTexts.Of(m_win >= 1 ? WonText : LostText), change,
            Math.Abs((long)m_rank));
    }
}

/// <summary>The player's place on the ladder, his opponents and record, and the fight that is under way.</summary>
public sealed class UArenaData : RoleStore<UArenaData>
{
    readonly int[] VipCanBuyNum = ActivityTexts.Numbers(Helpers.globalVariable?.m_arena_vipbuycount ?? "");
    readonly int[] BuyNumGold = ActivityTexts.Numbers(Helpers.globalVariable?.m_arena_buyprice ?? "");
    readonly int[] BuyNumBindGold = ActivityTexts.Numbers(Helpers.globalVariable?.m_arena_bind_buyprice ?? "");

    /// <summary>The server has told what follows. Until then the window claims nothing.</summary>
    public bool IsKnown { get; private set; }

    /// <summary>Challenges left today.</summary>
    public int Degree { get; set; }

    /// <summary>Challenges bought today.</summary>
    public int BuyNum { get; set; }

    public int Rank { get; private set; }
    public List<Challenge_Player> Challenge_Players { get; private set; } = [];
    public List<Challenge_Msg> Challenge_Msgs { get; private set; } = [];

    /// <summary>The opponent challenged last.</summary>
    public string m_currentplayername { get; set; } = "";

    /// <summary>The length of the fight in seconds.</summary>
    public int m_time { get; private set; }

    /// <summary>The amounts that the last fight brought, by item id.</summary>
    public Dictionary<int, int> MsgReward { get; } = [];

    double _fightEnds;

    /// <summary>What is left of the fight; 0 outside one.</summary>
    public int SecondsLeft => (int)Math.Ceiling(Math.Max(_fightEnds - Clock.Real, 0));

    /// <summary>The unit that this client drives; 0 outside a fight.</summary>
    public long MirrorId { get; private set; }

    /// <summary>The skills of the unit that this client drives in a fight.</summary>
    public List<int> RobotSkill { get; private set; } = [];

    /// <summary>How many more challenges the player's VIP level may buy today.</summary>
    public int PurchasesLeft => Math.Max(EntryOrLast(VipCanBuyNum, Helpers.playerData.m_vipLevel) - BuyNum, 0);

    public int GetCoinNum() => EntryOrLast(BuyNumGold, BuyNum);
    public int GetBindGoldNum() => EntryOrLast(BuyNumBindGold, BuyNum);

    public static void SendOpenMsg() => GatewayClient.Inst.Send(new c2gs_open_arena());

    public void AnalysisArenaOpen(gs2c_open_arena message)
    {
        (IsKnown, Degree, Rank, BuyNum) = (true, message.challenges, message.my_rank, message.buy_challenges);
        Challenge_Players = message.players.ConvertAll(Challenge_Player.Of);
        Challenge_Msgs = message.msg.ConvertAll(Challenge_Msg.Of);
        UIEventManager.instance.OnEvent(UIEventEnum.ArenaOpen);
    }

    public void AnalysisArenaChange(gs2c_change_arena message)
    {
        Challenge_Players = message.players.ConvertAll(Challenge_Player.Of);
        UIEventManager.instance.OnEvent(UIEventEnum.ArenaChangePlayer);
    }

    public void AnalysisArenaMsg(gs2c_end_arena message)
    {
        MirrorId = 0;
        if (message.msg is { } line)
            Challenge_Msgs.AddBounded(Challenge_Msg.Of(line));
        MsgReward.Clear();
        MsgReward[message.coin_id] = message.coin;
        MsgReward[message.exp_id] = message.exp;
        _fightEnds = 0;
        UIEventManager.instance.OnEvent(UIEventEnum.ArenaOpen);
    }

    /// <summary>After the countdown on the stage.</summary>
    public void BeginFight()
    {
        Helpers.playerData.IsDuelOn = true;
        _fightEnds = Clock.Real + m_time;
    }

    protected override void OnDropped() => Helpers.playerData.IsDuelOn = false;

    static int EntryOrLast(int[] list, int index) => list.Length == 0 ? 0 : list[Math.Clamp(index, 0, list.Length - 1)];

    [MessageHandler]
    static void Processergs2c_open_arena(gs2c_open_arena message) => instance.AnalysisArenaOpen(message);

    [MessageHandler]
    static void Processergs2c_change_arena(gs2c_change_arena message) => instance.AnalysisArenaChange(message);

    [MessageHandler]
    static void Processergs2c_buy_challenge_arena(gs2c_buy_challenge_arena message)
    {
        (instance.Degree, instance.BuyNum) = (instance.Degree + 1, message.buy_challenges);
        UIEventManager.instance.OnEvent(UIEventEnum.ArenaMsg);
    }

    [MessageHandler]
    static void Processergs2c_begin_start_arena(gs2c_begin_start_arena message)
    {
        instance.m_time = Helpers.globalVariable?.m_arenatime ?? 0;
        (instance.MirrorId, instance._fightEnds) = (0, 0);
        Helpers.playerData.IsDuelOn = false;
        UIManager.instance.CloseUI<UIArena>();
        MapMessages.Go(ChangeMapTypeEnum.Arena_Map, message.map_data_id, message.x, message.y);
    }

    [MessageHandler]
    static void Processergs2c_start_arena(gs2c_start_arena message)
    {
        (instance.Degree, instance.MirrorId, instance.RobotSkill) = (message.challenges, message.mirror_id, [.. message.mirror_skills]);
        PlayerManager.instance.players.GetValueOrDefault(message.mirror_id)?.Owner.Get<ArenaRobot>()?.InitFightData();
    }

    [MessageHandler]
    static void Processergs2c_end_arena(gs2c_end_arena message) => instance.AnalysisArenaMsg(message);
}
