namespace Willowgate;

/// <summary>The server's clock and calendar. Its seconds are Unix time; its dates are in the server's time zone.</summary>
public partial class Helpers
{
    const int Day = 86400, Hour = 3600, Minute = 60;
    const int DaysText = 80039, HoursText = 80038, MinutesText = 80037;

    int _serviceOpenDays;

    public static long serverTime => WinMain.C_LocalTimeMs / 1000;

    /// <summary>Seconds since the program started, never slowed or stopped.</summary>
    public static float Time => (float)Clock.Real;

    /// <summary>The server's date at second 0.</summary>
    public static DateTime GMT =>
        DateTime.UnixEpoch.AddHours(globalVariable?.m_timeZone ?? 8).AddMinutes(globalVariable?.m_timeZonemin ?? 0);

    /// <summary>A time outside the calendar gives its first or last date.</summary>
    public static DateTime DateOf(long seconds) => GMT.AddSeconds(Math.Clamp(seconds, 0, WinMain.LatestTimeMs / 1000));

    public static long SecondsOf(DateTime date) => (long)Math.Round((date - GMT).TotalSeconds);

    /// <summary>When the server was opened; 0 until the server has sent it.</summary>
    public int openSeverTime { get; set; }

    /// <summary>The day of opening is the first.</summary>
    public int ServiceOpenDays
    {
        get => _serviceOpenDays;
        set
        {
            if (_serviceOpenDays == value)
                return;
            _serviceOpenDays = value;
            UIEventManager.instance.OnEvent(UIEventEnum.UpdateServiceOpenDays);
        }
    }

    public void UpdateServiceOpenDays() => ServiceOpenDays = (int)Math.Ceiling((DateOf(serverTime) - DateOf(openSeverTime).Date).TotalDays);

    /// <summary>Whether now lies between two moments after the opening, each as day, hour and minute: "1,0,0,3,23,59".</summary>
    public bool IsOpen(string times, out long start, out long end)
    {
        (start, end) = (0, 0);
        if (Cells.Numbers(times, least: 6)
            is not [[var fromDay, var fromHour, var fromMinute, var toDay, var toHour, var toMinute, ..], ..])
            return false;
        var opened = DateOf(openSeverTime).Date;
        start = SecondsOf(opened.AddDays(fromDay - 1).AddHours(fromHour).AddMinutes(fromMinute));
        end = SecondsOf(opened.AddDays(toDay - 1).AddHours(toHour).AddMinutes(toMinute));
        return serverTime >= start && serverTime <= end;
    }

    /// <summary>The time remaining until then, in the largest unit that fits.</summary>
    public string ExpireTime(long time)
    {
        float left = time - serverTime;
        var (text, unit) = left >= Day ? (DaysText, Day) : left >= Hour ? (HoursText, Hour) : (MinutesText, Minute);
        return string.Format(null, Language(text), left < 1 ? 0 : (int)MathF.Ceiling(left / unit));
    }
}
