using System.Text;

namespace Willowgate;

/// <summary>Formats times and durations.</summary>
public static partial class TimeUtility
{
    const int Minute = 60, Hour = 3600, Day = 86400;

    static readonly (int Seconds, int Limit, string Red, string Plain)[] s_units =
        [(Day, int.MaxValue, "天", "天"), (Hour, 24, "时", ":"), (Minute, 60, "分", ":")];

    /// <summary>Unix seconds; a date without a zone is local time.</summary>
    public static long ToTimestamp(DateTime date) => new DateTimeOffset(date).ToUnixTimeSeconds();
    public static long nowToTimestamp() => WinMain.GetTimeStamp();

    /// <summary>Days, hours and minutes where there are any, then seconds, each with its word in red.</summary>
    public static string TimeToChineseString(long seconds) => Write(seconds, static unit => $"[d71212]{unit.Red}[-]", "[d71212]秒[-]");

    /// <summary>The short form: "01:05".</summary>
    public static string TimeToChineseStringForSandPush(long seconds) => Write(seconds, static unit => unit.Plain, "");

    static string Write(long seconds, Func<(int Seconds, int Limit, string Red, string Plain), string> word, string last)
    {
        var text = new StringBuilder();
        foreach (var unit in s_units)
            if (seconds / unit.Seconds % unit.Limit is > 0 and var count)
                text.Append(null, $"{count:00}{word(unit)}");
        return text.Append(null, $"{seconds % Minute:00}{last}").ToString();
    }
}

/// <summary>Counts down by the second and says how long it still is.</summary>
[Scripted]
public sealed class SystemTimeSpan(long totalSeconds, int kind)
{
    const int LongForm = -1, LargestUnit = 2, LongText = 900347;
    static readonly string[] s_forms = ["占领时间:{0}分{1}秒", "准备倒计时:{0}分{1}秒"];

    readonly double _startedAt = Clock.Time;

    public long restSeconds => Math.Max(Math.Max(totalSeconds, 0) - (long)(Clock.Time - _startedAt + 1e-6), 0);

    public string GetTimeString()
    {
        var (days, hours, minutes, seconds) = GetTimeBySeconds(restSeconds);
        return kind switch
        {
            LongForm => string.Format(null, Helpers.Language(LongText), hours, minutes, seconds),
            LargestUnit => days > 0 ? $"{days}d" : hours > 0 ? $"{hours}h" : minutes > 0 ? $"{minutes}m" : $"{seconds}s",
            _ => string.Format(null, s_forms.ElementAtOrDefault(kind) ?? Helpers.Language(LongText), minutes, seconds, ""),
        };
    }

    public static (long Days, long Hours, long Minutes, long Seconds) GetTimeBySeconds(long time) =>
        (time / 86400, time / 3600 % 24, time / 60 % 60, time % 60);
}
