using static Willowgate.ActivityPrizeState_Type;

namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>The recharge ranking has opened, or closed.</summary>
    public Action<RechargeRankingActivityData>? rechargeRankingShow, rechargeRankingClose;
}

public sealed record RechareRankingData(int order, string name, string occ, int combatPower, int roleLevel, int totalMoney);

/// <summary>The board of the recharge ranking and the player's own total. The server sends both unasked.</summary>
public sealed class RechargeRankingManager : RoleStore<RechargeRankingManager>
{
    /// <summary>By rank; rows of one rank in the order sent.</summary>
    public List<RechareRankingData> m_rankingList { get; private set; } = [];

    /// <summary>0 when he is not on the board.</summary>
    public int m_myRank { get; set; }
    public int m_myMoney { get; set; }

    public static RechargeRankingActivityData? Activity =>
        ActivityManager.instance.GetActivity(Activity_Type.RechargeRushValRanking) as RechargeRankingActivityData;

    public void RefreshRankingList(gs2c_rushval_rank_info message)
    {
        m_rankingList =
        [
            .. message.infos.OrderBy(static row => row.rank)
                .Select(static row =>
                    new RechareRankingData(row.rank, row.name, Helpers.GetCareer(row.career), row.fight, row.level, row.totalAmount)),
        ];
        m_myRank = m_rankingList.Find(static row => row.name == Helpers.PlayerInfo.m_name)?.order ?? 0;
    }

    [MessageHandler]
    static void Processergs2c_rushval_rank_info(gs2c_rushval_rank_info message) => instance.RefreshRankingList(message);

    [MessageHandler]
    static void Processergs2c_rushval_rank_charge(gs2c_rushval_rank_charge message)
    {
        instance.m_myMoney = message.info.totalAmount;
        Activity?.SetRankingState(message.info.isAward);
    }
}

/// <summary>Each prize is for the ranks from its `param1` to its `condition`.</summary>
public sealed class RechargeRankingActivityData(ActivityDef def) : RewardUsualActivityDataBase(def)
{
    public int ranking { get; private set; }

    public bool HasEnded => ActivityCountdown.SecondsLeft(this) == 0;

    public void SetRanking(int rank)
    {
        ranking = rank;
        SetStates(band => band.prizeState == Yet ? Yet : band.param1 <= rank && rank <= band.condition ? Can : Not);
    }

    /// <summary>The prizes stand in the order of the ranks.</summary>
    public override void Sort() { }

    /// <summary>The prize of this index was claimed.</summary>
    public void SetRankingState(int index) => RewardStateChange(index, Yet);

    public override void Open()
    {
        base.Open();
        EventDeleManager.instance.rechargeRankingShow?.Invoke(this);
    }

    public override void Close()
    {
        (RechargeRankingManager.instance.m_myRank, RechargeRankingManager.instance.m_myMoney) = (0, 0);
        base.Close();
        EventDeleManager.instance.rechargeRankingClose?.Invoke(this);
    }
}
