namespace Willowgate;

/// <summary>The catalogue: a record for each row of `ActivityDef`. It is empty until the server has sent its opening time.</summary>
public sealed partial class ActivityManager : RoleStore<ActivityManager>
{
    const int ScheduleOpens = 1, ScheduleCloses = 2, UnlistedId = 55;

    readonly Dictionary<int, ActivityDataBase> _data = [];
    readonly Dictionary<Activity_Type, List<ActivityDataBase>> _byKind = [];
    readonly Dictionary<Activity_Type, IActivityDataBase?> _notice = [];
    readonly HashSet<(int Id, int Start)> _announced = [];
    long _onlineTime, _onlineSetTime = Helpers.serverTime;

    /// <summary>The daily hall shows the cross-server tab.</summary>
    public static bool IsOverServer { get; set; }

    public IReadOnlyDictionary<int, ActivityDataBase> Data => _data;

    /// <summary>The daily activities that are announced or running, by kind.</summary>
    public IReadOnlyDictionary<Activity_Type, IActivityDataBase?> Notice => _notice;

    /// <summary>The tab that the reward hall selects when it opens next; each hall sets it back to 0.</summary>
    public int TabType { get; set; }

    /// <summary>The id of the activity that a hall selects when it opens next; the hall sets it back to 0.</summary>
    public int Type { get; set; }

    /// <summary>The daily activity that lights the reminder on the main screen; 0 for none.</summary>
    public int CurOpenId { get; set; }

    /// <summary>Seconds online today.</summary>
    public long OnlineTime => _onlineTime + Helpers.serverTime - _onlineSetTime;

    public static int Comparison(IActivityDataBase a, IActivityDataBase b) =>
        a.order != b.order ? a.order.CompareTo(b.order) : a.id.CompareTo(b.id);

    public static void SendGetActivityReward(int id, int prizeIndex) =>
        GatewayClient.Inst.Send(new c2gs_get_active_award { id = id, order = prizeIndex });

    public void SetOpenServerTime(int openServerTime)
    {
        Helpers.instance.openSeverTime = openServerTime;
        Helpers.instance.UpdateServiceOpenDays();
        AddAllAcitvity();
        Log.Info($"开服第{Helpers.instance.ServiceOpenDays}天");
    }

    /// <summary>Replaces every record; their states are lost until the server sends them again.</summary>
    public void AddAllAcitvity()
    {
        DebugHelper.Log(DebugTypeEnum.Activity, $"添加所有的活动  count ===== {ActivityDefManager.data.Count}");
        OnDropped();
        _data.Clear();
        _byKind.Clear();
        _notice.Clear();
        foreach (var row in ActivityDefManager.data.Values)
            if (ActivityDataBase.Build(row) is { } record)
                Add(record);
            else
                DebugHelper.Log(DebugTypeEnum.Activity, $"创建活动失败 id ==== {row.m_iD}");
        using (ActivityChanges.Gather())
            foreach (var record in _data.Values.OfType<RewardActivityDataBase>().Where(static record => record.IsVisible))
            {
                record.Check();
                record.StateChange();
            }
        UIEventManager.instance.OnEvent(UIEventEnum.ActivitiesRebuilt);
    }

    public ActivityDataBase? GetActivity(int activityId) => _data.GetValueOrDefault(activityId);

    /// <summary>The first record of the kind that is open or always shown.</summary>
    public ActivityDataBase? GetActivity(Activity_Type type) => _byKind.GetValueOrDefault(type)?.Find(static record => record.IsVisible);

    public List<ActivityDataBase> GetActivitys(Activity_Type type) => [.. _byKind.GetValueOrDefault(type) ?? []];

    /// <summary>What a tab lists now, in its order.</summary>
    public List<ActivityDataBase> GetTabActivity(int tabType)
    {
        List<ActivityDataBase> listed =
            [.. _data.Values.Where(record => record.tabType == tabType && record.IsVisible && record.id != UnlistedId
            && (tabType != ActivityTab_Type.WangZheDianFeng || TaskActivities.IsListed(record)))];
        listed.Sort(Comparison);
        return listed;
    }

    public void SetActivity(gs2c_active_info msg)
    {
        using (ActivityChanges.Gather())
            foreach (var entry in msg.ids)
                if (GetActivity(entry.id) is not { } record)
                    continue;
                else if (msg.type == ScheduleOpens)
                    Announce(record, entry);
                else if (msg.type == ScheduleCloses)
                    Close(record);
        UIEventManager.instance.OnEvent(UIEventEnum.ActivityScheduleChanged);
    }

    public void SkipToDailyActivity(IActivityDataBase? data)
    {
        Type = 0;
        if (data is { state: ActivityState_Type.Open })
            (TabType, Type) = (data.tabType, data.id);
        // The last announcement may have left it on the other tab.
        if (data is not null)
            IsOverServer = data.tabType == ActivityTab_Type.OverServerActivity;
        UIManager.instance.OpenUI<UIDailyActivity>();
    }

    public void SkipToRewardActivity(IActivityDataBase? data)
    {
        if (data is null)
            return;
        Type = data.id;
        OpenRewardActivity(data.tabType);
    }

    public void SkipToGiftActivity(Activity_Type giftType) => SkipToRewardActivity(GetActivity(giftType));

    public void OpenRewardActivity(int type)
    {
        TabType = type;
        UIManager.instance.OpenUI<UIRewardActivity>();
    }

    public void ChangeState(int activityId, int prizeIndex, ActivityPrizeState_Type prizeState)
    {
        if (GetActivity(activityId) is RewardActivityDataBase record)
            record.RewardStateChange(prizeIndex, prizeState);
        else
            DebugHelper.Log(DebugTypeEnum.OtherLog, $"ChangeState: id={activityId} prizeIndex={prizeIndex} state={prizeState}");
    }

    public void SetOnlineTime(long onlineTime) => (_onlineTime, _onlineSetTime) = (onlineTime, Helpers.serverTime);

    public void ResetOnline()
    {
        if (GetActivity(Activity_Type.Online) is not OnlineActivityData online)
            return;
        SetOnlineTime(0);
        online.OpenTimeUpdate();
        online.ResetState();
        DebugHelper.Log(DebugTypeEnum.OtherLog, "重置在线奖励");
    }

    internal void SetNotice(Activity_Type kind, IActivityDataBase? record)
    {
        if (_notice.ContainsKey(kind))
            _notice[kind] = record;
        EventDeleManager.instance.ActivityNotice?.Invoke(kind);
    }

    protected override void OnDropped()
    {
        foreach (var record in _data.Values)
            record.OnDestroy();
    }

    void Add(ActivityDataBase record)
    {
        _data[record.id] = record;
        _notice[(Activity_Type)record.id] = null;
        if (!_byKind.TryAdd(record.type, [record]))
            _byKind[record.type].Add(record);
    }

    void Announce(ActivityDataBase record, active_info entry)
    {
        record.WillOpen(entry.start_time, entry.end_time);
        bool isOverServer = record.tabType == ActivityTab_Type.OverServerActivity;
        bool isWorship = record.type is Activity_Type.Worship or Activity_Type.KFWorship;
        if (record.tabType != ActivityTab_Type.DailyActivity && (!isOverServer || isWorship || CurOpenId == record.id))
            return;
        (IsOverServer, CurOpenId, Type) = (isOverServer, record.id, record.id);
        // After a lost connection all is announced again, with what has opened meanwhile.
        if (_announced.Add((record.id, entry.start_time)) || !ClientSession.IsRestoring)
            EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Activity, true);
    }

    void Close(ActivityDataBase record)
    {
        Log.Info($"关闭 t.id =  {record.id}");
        record.Close();
        if (CurOpenId != record.id)
            return;
        CurOpenId = 0;
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Activity, false);
    }
}
