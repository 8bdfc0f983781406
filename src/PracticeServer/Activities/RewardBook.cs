namespace Willowgate.PracticeServer;

/// <summary>What a role has done and taken in the reward activities.</summary>
public sealed class RewardBook : RoleState
{
    double _onlineSeconds;
    double? _onlineSince;

    /// <summary>How often each prize was taken, by activity id and prize index.</summary>
    public Dictionary<(int Activity, int Index), int> Taken { get; } = [];

    /// <summary>Days since the server opened.</summary>
    public SortedSet<int> LoginDays { get; } = [];

    /// <summary>The day on which the daily counts were last reset.</summary>
    public int Day { get; set; }

    /// <summary>The month in which the daily counts were last reset.</summary>
    public int Month { get; set; }

    /// <summary>Bit d: day d of the month is signed.</summary>
    public long SignedDays { get; set; }

    /// <summary>Bit d: the reward for d signed days is taken.</summary>
    public long SerialRewards { get; set; }

    // In yuan.
    public int Recharged { get; set; }
    public int RechargedToday { get; set; }
    public int LargestRecharge { get; set; }

    /// <summary>Bit n: the nth option of the recharge list has paid its rebate.</summary>
    public int Rebates { get; set; }
    public int GoldSpent { get; set; }
    public int Bowl { get; set; }
    public int FreeDraws { get; set; }
    public bool HasUsedCode { get; set; }

    /// <summary>Points by lottery.</summary>
    public Dictionary<int, int> Scores { get; } = [];

    /// <summary>The ids of the funds that are bought.</summary>
    public HashSet<int> Funds { get; } = [];

    /// <summary>Monsters killed and equipment worn, by their rows.</summary>
    public HashSet<(DeedKind Kind, long Id)> Firsts { get; } = [];

    public int OnlineSeconds
    {
        get => (int)(_onlineSeconds + (Session.Server.Uptime - _onlineSince ?? 0));
        set => (_onlineSeconds, _onlineSince) = (value, Session.Server.Uptime);
    }

    public void StartOnlineTime() => (_onlineSeconds, _onlineSince) = (OnlineSeconds, Session.Server.Uptime);
    public void StopOnlineTime() => (_onlineSeconds, _onlineSince) = (OnlineSeconds, null);
}

/// <summary>One prize of one activity, for one role.</summary>
sealed record Prize(Session Session, ActivityDef Activity, int Index, ActivityPrizeDef Row)
{
    public const int Can = 0, Not = 1, Yet = 2;

    public RewardBook Book => Session.Of<RewardBook>();

    public int Taken
    {
        get => Book.Taken.GetValueOrDefault((Activity.m_iD, Index));
        set => Book.Taken[(Activity.m_iD, Index)] = value;
    }

    public Goods[] Rewards => Goods.Parse(
        $"{Session.Of<Role>().Career switch { 1 => Row.m_zhanShiAwardItems, 2 => Row.m_faShiAwardItems, _ => Row.m_daoShiAwardItems }}"
        + $";{Row.m_awardItems}");

    public static List<Prize> Of(Session session, ActivityDef activity) =>
        [.. Cells.Numbers(activity.m_reward).Select((id, place) =>
            new Prize(session, activity, place + 1, ActivityPrizeDefManager.GetDataByID(id[0]) ?? new()))];
}
