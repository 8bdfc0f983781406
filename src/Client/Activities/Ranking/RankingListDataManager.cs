namespace Willowgate;

/// <summary>`Show` carries the kind of the board that can be drawn now.</summary>
public enum RankingListBroadcast { Show = 10 }

public sealed class UIRankingListBroadcastEvent : EventControler<RankingListBroadcast>
{
    public static UIRankingListBroadcastEvent instance => SingleInstance<UIRankingListBroadcastEvent>.instance;
}

/// <summary>The client's copy of the server's boards.</summary>
public sealed class RankingListDataManager : RoleStore<RankingListDataManager>
{
    public const int MaxNumber = 60, PerPageNumber = 20;

    const int DonationKind = (int)RankingList_Type.Donation, LastPage = MaxNumber / PerPageNumber;

    static readonly int[] s_firstKinds = [7, 13, 8, 9, 10, 2, 3, 4, 32, 6];

    readonly Dictionary<int, RankingData> m_data = s_firstKinds.ToDictionary(static kind => kind, static _ => new RankingData());

    /// <summary>The time-outs of the kinds that were asked for and have not come yet.</summary>
    readonly Dictionary<int, TimeTask> m_msg = [];

    public RankingListDataManager()
    {
        WholePointTime.instance.Add(UpdateCheck);
        Listen(UIEventEnum.ConnectionLost, ForgetRequests);
    }

    /// <summary>Whether the server offers the ranking window.</summary>
    public static bool isShow => LoginData.instance.IsRankingOpen;

    /// <summary>The kind that the ranking window showed last.</summary>
    public RankingList_Type m_type { get; set; } = RankingList_Type.Level;

    public RankingData? fightings => BoardOf(RankingList_Type.Fighting);
    public RankingData? FightingW => BoardOf(RankingList_Type.FightingW);
    public RankingData? FightingM => BoardOf(RankingList_Type.FightingM);
    public RankingData? FightingT => BoardOf(RankingList_Type.FightingT);
    public RankingData? faction => BoardOf(RankingList_Type.Faction);
    public RankingData? wing => BoardOf(RankingList_Type.Wing);
    public RankingData? level => BoardOf(RankingList_Type.Level);
    public RankingData? levelW => BoardOf(RankingList_Type.LevelW);
    public RankingData? levelM => BoardOf(RankingList_Type.LevelM);
    public RankingData? levelT => BoardOf(RankingList_Type.LevelT);
    public RankingData? money => BoardOf(RankingList_Type.Money);
    public RankingData? purgary => BoardOf(RankingList_Type.Purgatory);
    public RankingData? donation => BoardOf(RankingList_Type.Donation);
    public RankingData? activityAreaFight => BoardOf(RankingList_Type.ActivityAreaFight);
    public RankingData? MountRank => BoardOf(RankingList_Type.MountRank);

    public RankingData? GetRankingDataByType(int type) => m_data.GetValueOrDefault(type);

    public bool IsLoading(int type) => m_msg.ContainsKey(type);

    /// <summary>Asks for a board; false while it is on its way already. `Show` follows the answer, or the time-out.</summary>
    public bool Enabled(int type)
    {
        if (IsLoading(type))
            return false;
        m_msg[type] = TimeTaskManager.instance.AddTask(_ => Announce(type), (float)SentRequests.TimeoutSeconds, null);
        GatewayClient.Inst.Send(new c2gs_rank_open { type = type });
        return true;
    }

    /// <summary>The board has a full page, or all of its rows.</summary>
    public bool NumberMax(int type) =>
        GetRankingDataByType(type) is { } board && (board.data.Count >= PerPageNumber || board.data.Count == board.number);

    public void Update(gs2c_rank_open message)
    {
        if (!m_data.TryGetValue(message.type, out var board))
            m_data[message.type] = board = new();
        bool isPaged = message.type != DonationKind;
        board.Clear();
        board.SetPage(1, message.rank_list);
        (board.ranking, board.isUpdate) = (message.my_rank, false);
        board.number = isPaged ? Math.Clamp(message.all_rank_num, 0, MaxNumber) : message.all_rank_num;

        int pages = isPaged && board.data.Count < board.number ? ((int)board.number + PerPageNumber - 1) / PerPageNumber : 1;
        for (int page = 2; page <= pages; page++)
            GatewayClient.Inst.Send(new c2gs_rank_flip { type = message.type, page = page });
        if (pages == 1)
            Announce(message.type);
    }

    public void Update(gs2c_rank_flip message)
    {
        if (GetRankingDataByType(message.type) is not { } board || message.page is < 1 or > LastPage)
            return;
        board.SetPage(message.page, message.rank_list);
        if (NumberMax(message.type) || message.page * PerPageNumber >= board.number)
            Announce(message.type);
    }

    protected override void OnDropped()
    {
        WholePointTime.instance.Remove(UpdateCheck);
        ForgetRequests();
    }

    void ForgetRequests()
    {
        foreach (var timeout in m_msg.Values)
            TimeTaskManager.instance.RemoveTask(timeout);
        m_msg.Clear();
    }

    RankingData? BoardOf(RankingList_Type kind) => GetRankingDataByType((int)kind);

    void Announce(int type)
    {
        if (m_msg.Remove(type, out var timeout))
            TimeTaskManager.instance.RemoveTask(timeout);
        UIRankingListBroadcastEvent.instance.OnEvent(RankingListBroadcast.Show, type);
    }

    void UpdateCheck()
    {
        foreach (var (type, board) in m_data)
        {
            DebugHelper.Log(DebugTypeEnum.OtherLog, $"排行榜{type}可以刷新了");
            board.isUpdate = true;
        }
    }
}
