namespace Willowgate;

/// <summary>An activity that opens at certain hours. Its rewards are only shown: they are won on its map.</summary>
public class DailyActivityDataBase : ActivityDataBase
{
    const int DaySeconds = 24 * 3600;

    public DailyActivityDataBase(ActivityDef def) : base(def)
    {
        if (tabType != ActivityTab_Type.DailyActivity && Times.Length is 4 or 6 or 8 or 12)
            activityTime = ActivityTexts.Format(activityTime, Times.Length == 4
                ? [.. def.m_times.Split([',', ';'], StringSplitOptions.RemoveEmptyEntries).Select(GetTimeStr)]
                : [.. Times.Cast<object>()]);
        foreach (int prizeId in ActivityTexts.Numbers(def.m_reward))
            if (ActivityPrizeDefManager.GetDataByID(prizeId) is { } row)
                props.AddRange(PrizeData.RewardsOf(row));
            else
                DebugHelper.Log(DebugTypeEnum.Activity, $"活动奖励配置错误id = {prizeId}");
    }

    public List<PropData> props { get; } = [];

    public override bool isShow => true;
    public override bool IsReminding => reminder && Helpers.level >= level;

    /// <summary>One that is open all day would light it for good, unless its dot goes out by playing.</summary>
    public override bool LightsTab => IsReminding && (WorshipsLeft is not null || endTime - startTime < DaySeconds);

    /// <summary>How often the player may still worship; null for every other kind.</summary>
    public int? WorshipsLeft => type switch
    {
        Activity_Type.Worship => Helpers.PlayerInfo.restMoBiaTime,
        Activity_Type.KFWorship => Helpers.PlayerInfo.restKFMoBiaTime,
        _ => null,
    };

    public static string GetTimeStr(string s) => s == "0" ? "00" : s;

    public override void WillOpen(int startTime, int endTime)
    {
        (this.startTime, this.endTime) = (startTime, endTime);
        Open();
    }

    public override void Open()
    {
        state = ActivityState_Type.Open;
        reminder = WorshipsLeft is null or > 0;
        if (type == Activity_Type.AreaBrawl)
            Helpers.PlayerInfo.m_restReliveTime = -1;
        UIEventManager.instance.OnEvent(UIEventEnum.DailyActivityOpened, id);
        UIEventManager.instance.OnEvent(UIEventEnum.DailyReminderChanged, id);
    }

    public override void Close()
    {
        state = ActivityState_Type.Close;
        reminder = false;
        UIEventManager.instance.OnEvent(UIEventEnum.DailyActivityClosed, id);
        UIEventManager.instance.OnEvent(UIEventEnum.DailyReminderChanged, id);
    }

    /// <summary>The player has won this much of an item on the activity's map.</summary>
    public virtual void UpdateAwardNumber(int itemId, int number) { }
}

/// <summary>A daily activity whose time text is shown as it stands.</summary>
public sealed class DreamlandActivityData : DailyActivityDataBase
{
    public DreamlandActivityData(ActivityDef def) : base(def) => activityTime = ActivityTexts.Raw(def.m_time);
}

/// <summary>A daily activity that may be announced ahead: it tells its listeners again when its start has come.</summary>
public class DailyUsualActivityDataBase : DailyActivityDataBase
{
    Timer? m_timer;

    public DailyUsualActivityDataBase(ActivityDef def) : base(def) => panelType = ActivityPanel_Type.DailyUsual;

    public override void WillOpen(int startTime, int endTime)
    {
        base.WillOpen(startTime, endTime);
        m_timer?.Destroy();
        if (Helpers.serverTime < startTime)
            Check();
    }

    public void Check()
    {
        m_timer?.Destroy();
        if (Helpers.serverTime >= startTime)
            Open();
        else
            m_timer = new Timer(startTime - Helpers.serverTime, Check);
    }

    public override void Open()
    {
        base.Open();
        ActivityManager.instance.SetNotice(type, this);
    }

    public override void Close()
    {
        m_timer?.Destroy();
        base.Close();
        ActivityManager.instance.SetNotice(type, null);
    }

    public override void OnDestroy() => m_timer?.Destroy();
}
