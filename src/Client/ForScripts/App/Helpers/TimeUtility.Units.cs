using System.Globalization;

namespace Willowgate;

/// <summary>A time of day, or a duration, split into its units.</summary>
[Scripted]
public static partial class TimeUtility
{
    /// <summary>The last three are the fraction of the second that has passed, in tenths, hundredths and thousandths.</summary>
    [Scripted]
    public readonly record struct Units(int hours, int minutes, int seconds, int deciSeconds, int centiSeconds, int milliSeconds);

    /// <summary>Unix milliseconds.</summary>
    public static string GetTimeStamp() => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds().ToString(CultureInfo.InvariantCulture);

    /// <summary>When the next hour of this machine's clock begins.</summary>
    public static long nextWholeTimestamp()
    {
        var now = DateTime.Now;
        return ToTimestamp(now) + Hour - now.Minute * Minute - now.Second;
    }

    public static Units TimeToUnits(float time)
    {
        int whole = (int)time;
        float rest = time - whole;
        return new(whole / Hour, whole % Hour / Minute, whole % Minute, (int)(rest * 10), (int)(rest * 100), (int)(rest * 1000));
    }

    public static float UnitsToSeconds(Units units) =>
        units.hours * Hour + units.minutes * Minute + units.seconds + units.deciSeconds * 0.1f;

    public static Units SystemTimeToUnits() => SystemTimeToUnits(DateTime.Now);
    public static Units SystemTimeToUnits(DateTime time) =>
        new(time.Hour, time.Minute, time.Second, time.Millisecond / 100, time.Millisecond / 10, time.Millisecond);

    public static float SystemTimeToSeconds() => SystemTimeToSeconds(DateTime.Now);
    public static float SystemTimeToSeconds(DateTime time) => UnitsToSeconds(SystemTimeToUnits(time));

    /// <summary>"01:05", with seconds "01:05:09"; without hours the minutes alone.</summary>
    public static string TimeToString(int time, bool showHours, bool showMinutes, bool showSeconds, char between)
    {
        string text = showHours ? $"{time / Hour:00}{between}{time % Hour / Minute:00}" : showMinutes ? $"{time % Hour / Minute:00}" : "";
        return showSeconds ? $"{text}{between}{time % Minute:00}" : text;
    }
}
