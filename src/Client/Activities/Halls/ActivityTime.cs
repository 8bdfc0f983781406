namespace Willowgate;

public static partial class Define
{
    public static readonly string[] ID_Lottery_ActivityCountdownTitle = ["730004", "活动结束倒计时："];
    public static readonly string[] ID_Lottery_ActivityCountdownFormat = ["730005", "{0}天{1}时{2}分{3}秒"];
}

/// <summary>On a label: the days, hours, minutes and seconds until an activity ends. It writes only when the second changes.</summary>
public sealed class ActivityCountdown : Component
{
    /// <summary>A daily activity counts in hours, without days.</summary>
    const int DailyCountdownText = 730006;

    ActivityDataBase? _data;
    long _shown;

    public static long SecondsLeft(ActivityDataBase data) => Math.Max(data.endTime - Helpers.serverTime, 0);

    public void Show(ActivityDataBase data)
    {
        (_data, _shown) = (data, -1);
        OnFrame();
    }

    protected override void OnFrame()
    {
        if (_data is null || SecondsLeft(_data) is var left && left == _shown)
            return;
        _shown = left;
        var span = TimeSpan.FromSeconds(left);
        Owner.Get<Label>()!.Text = _data is DailyActivityDataBase
            ? ActivityTexts.Of(DailyCountdownText, (long)span.TotalHours, span.Minutes, span.Seconds)
            : ActivityTexts.Format(Helpers.Language(Define.ID_Lottery_ActivityCountdownFormat), span.Days, span.Hours, span.Minutes,
                span.Seconds);
    }
}

/// <summary>Beside a button: hours, minutes and seconds until the first open activity of a list
/// ends. Then it closes that activity.</summary>
public sealed class ActivityTime : Component
{
    [Field] Label m_time = null!;

    RewardActivityDataBase? m_data;
    long _shown;

    [Own] public string countdown => m_data is null ? "" : $@"{TimeSpan.FromSeconds(ActivityCountdown.SecondsLeft(m_data)):hh\:mm\:ss}";

    public void SetTimeCount(IEnumerable<IActivityDataBase> activities)
    {
        m_data = activities.FirstOrDefault(static activity => activity.state == ActivityState_Type.Open) as RewardActivityDataBase;
        _shown = -1;
    }

    protected override void OnFrame()
    {
        if (m_data is not { IsOpen: true } data || ActivityCountdown.SecondsLeft(data) is var left && left == _shown)
            return;
        _shown = left;
        m_time.Text = countdown;

        // A record that a rebuild has replaced must not report the end of its successor.
        if (left == 0 && ActivityManager.instance.GetActivity(data.id) == data)
            data.Close();
    }
}
