namespace Willowgate;

/// <summary>What halls, buttons and scripts read of any activity.</summary>
public interface IActivityDataBase
{
    string activityIcon { get; }
    string activityTime { get; }
    string Args { get; }
    string content { get; }
    string details { get; }
    int id { get; }
    bool isHaveCountdown { get; }
    bool isShow { get; }
    int level { get; }
    int mapId { get; }
    string name { get; }
    string nameDes { get; }
    int order { get; }
    int panelType { get; }
    bool reminder { get; set; }
    ActivityState_Type state { get; set; }
    int tabType { get; }
    Activity_Type type { get; }

    void Close();
    string GetNextOpenTime();
    void OnDestroy();
    void Open();
    void WillOpen(int startTime, int endTime);
    object? GetLuaField(string name);
}

/// <summary>The record of one row of `ActivityDef`.</summary>
public class ActivityDataBase : IActivityDataBase
{
    const int NumbersOfWindow = 4, DaysOfWeek = 7;

    static readonly string[] dayChainese = ["", "一", "二", "三", "四", "五", "六", "日"];

    readonly int[] _days, _detailTexts;

    public ActivityDataBase(ActivityDef def)
    {
        this.def = def;
        name = ActivityTexts.Raw(def.m_name);
        activityTime = ActivityTexts.Raw(def.m_time);
        content = ActivityTexts.Of(def.m_content);
        _days = ActivityTexts.Numbers(def.m_days);
        _detailTexts = ActivityTexts.Numbers(def.m_details);
        Times = ActivityTexts.Numbers(def.m_times);
    }

    public ActivityDef def { get; }
    public int id => def.m_iD;
    public Activity_Type type => def.Kind;
    public int tabType => def.m_type;
    public int order => def.m_order;
    public int level => def.m_level;
    public int mapId => def.m_mapId;
    public int Channels => def.m_channels;
    public string name { get; }
    public string nameDes => def.m_des;
    public string content { get; }
    public string details => ActivityTexts.Lines(string.Concat(_detailTexts.Select(ActivityTexts.Raw)));
    public string activityIcon => def.m_icon;
    public string activityTime { get; protected set; }
    public string Args => def.m_args;
    public string m_details => def.m_details;
    public string m_notice => def.m_notice;

    public int panelType { get; set; }
    public bool isHaveCountdown { get; set; }

    /// <summary>It is listed also while it is closed.</summary>
    public virtual bool isShow => def.m_alwaysShow == 1;
    public ActivityState_Type state { get; set; } = ActivityState_Type.Close;
    public bool IsOpen => state == ActivityState_Type.Open;
    public bool IsVisible => isShow || IsOpen;

    /// <summary>The red dot.</summary>
    public bool reminder { get; set; }

    /// <summary>The mark of a finished task activity.</summary>
    public bool overIcon { get; set; }

    /// <summary>Its red dot shows.</summary>
    public virtual bool IsReminding => reminder;

    /// <summary>So does that of the button which leads to its tab.</summary>
    public virtual bool LightsTab => IsReminding;

    /// <summary>Unix seconds.</summary>
    public int startTime { get; set; }

    /// <summary>Unix seconds.</summary>
    public int endTime { get; set; }

    /// <summary>The numbers of `m_times`.</summary>
    protected int[] Times { get; }

    /// <summary>Null when the row is broken, or when neither a class nor a script knows its kind.</summary>
    public static ActivityDataBase? Build(ActivityDef? def)
    {
        if (def is null)
            return null;
        try
        {
            if (ActivityKinds.Make(def) is { } record)
                return record;
            DebugHelper.Log(DebugTypeEnum.Activity, $"活动配置未找到，将查询lua活动:id=={def.m_iD},name={ActivityTexts.Raw(def.m_name)}");
            if (LuaBuild(def, null) is ActivityDataBase scripted)
                return scripted;
        }
        catch (Exception e) when (e is FormatException or OverflowException or ScriptException)
        {
            DebugHelper.Log(DebugTypeEnum.Activity, e.Message);
        }
        Log.Error($"活动配置出错:id=={def.m_iD},name={ActivityTexts.Raw(def.m_name)}");
        return null;
    }

    public static IActivityDataBase? LuaBuild(ActivityDef def, IActivityDataBase? data) =>
        GameEntry.Lua.NewTable().Get<Func<ActivityDef, IActivityDataBase?, IActivityDataBase?>>("ActivityDataBase.Build")
            ?.Invoke(def, data);

    /// <summary>Whether this time of day is still to come today, by the server's clock.</summary>
    public static bool getTimeSpan(int hour, int minute) => Helpers.DateOf(Helpers.serverTime).TimeOfDay < new TimeSpan(hour, minute, 0);

    /// <summary>When it opens next by its weekly schedule; empty without one.</summary>
    public virtual string GetNextOpenTime()
    {
        if (_days.Length == 0 || Times.Length == 0)
            return "";
        if (Times.Length % NumbersOfWindow != 0)
        {
            Log.Error($"活动时间段配置错误活动id={id}");
            return "";
        }
        int today = ((int)Helpers.DateOf(Helpers.serverTime).DayOfWeek + DaysOfWeek - 1) % DaysOfWeek + 1;
        if (_days.Contains(today)
            && Times.Chunk(NumbersOfWindow).FirstOrDefault(static window => getTimeSpan(window[2], window[3])) is { } next)
            return $"今日{next[0]:00}:{next[1]:00}";
        string days = _days.Length == DaysOfWeek
            ? "明日"
            : $"每周{string.Join("、", _days.Select(static day => dayChainese.ElementAtOrDefault(day)))}";
        return $"{days}{Times[0]:00}:{Times[1]:00}";
    }

    /// <summary>For a script patch to answer.</summary>
    public virtual object? GetLuaField(string name) => null;

    /// <summary>The server has announced it for this span.</summary>
    public virtual void WillOpen(int startTime, int endTime) { }
    public virtual void Open() { }
    public virtual void Close() { }
    public virtual void OnDestroy() { }
}

public partial class Helpers
{
    /// <summary>Whether now lies in the activity's span after the server's opening. If so, that span becomes its start and end.</summary>
    public bool ActivittyTimesOpen(ActivityDataBase activity)
    {
        if (!IsOpen(activity.def.m_times, out long start, out long end))
            return false;
        (activity.startTime, activity.endTime) = ((int)start, (int)end);
        return true;
    }
}
