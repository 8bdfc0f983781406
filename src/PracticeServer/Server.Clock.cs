namespace Willowgate.PracticeServer;

/// <summary>The server's clock and calendar, which `day` and `clock` can set.</summary>
public sealed partial class Server
{
    const int DefaultDay = 5;

    static readonly TimeSpan s_timeZone = TimeSpan.FromHours(8);

    /// <summary>A manual clock always starts on this Wednesday morning, so that no test depends on when it runs. The dates of the next
    /// weeks are as long as dates get.</summary>
    static readonly DateTime s_fixedStart = new(2026, 10, 28, 10, 0, 0);

    /// <summary>Unix milliseconds at second 0 of `Uptime`.</summary>
    long _clockOrigin;
    int _announcedDay = DefaultDay;

    /// <summary>The same by the machine's clock, which `day` and `clock` do not move.</summary>
    readonly Func<DateTimeOffset>? _machineTime;
    long _machineOrigin;

    /// <summary>A new day has begun for a role: at midnight or by `day`, before `TimeChanged`; or at its return, after `Entered`.</summary>
    public event Action<Session>? DayBegan;

    /// <summary>Raised for each playing role after `day`, `clock` and midnight: a feature sends its state again.</summary>
    public event Action<Session>? TimeChanged;

    /// <summary>Seconds since the start. It never jumps: cooldowns and durations are measured by it.</summary>
    public double Uptime => _loop.Time;

    /// <summary>Server time: Unix time in milliseconds.</summary>
    public long Now => TimestampAt(Uptime);

    /// <summary>Server time: Unix time in seconds.</summary>
    public int NowSeconds => (int)(Now / 1000);

    /// <summary>Date and time in the server's time zone.</summary>
    public DateTime LocalTime => DateTime.UnixEpoch.AddMilliseconds(Now) + s_timeZone;

    /// <summary>The date on which the server opened.</summary>
    public DateTime OpenedOn { get; }

    /// <summary>Days since the server opened; the day of opening is the first.</summary>
    public int Day => (LocalTime.Date - OpenedOn).Days + 1;

    /// <summary>The Unix time of a date in the server's time zone.</summary>
    public static int UnixSeconds(DateTime local) => (int)(local - s_timeZone - DateTime.UnixEpoch).TotalSeconds;

    internal long TimestampAt(double uptime) => _clockOrigin + (long)Math.Round(uptime * 1000);

    internal void MoveClock(TimeSpan by)
    {
        _clockOrigin += (long)by.TotalMilliseconds;
        AnnounceTime();
    }

    internal void CheckMidnight()
    {
        CatchUpWithMachine();
        if (Day != _announcedDay)
            AnnounceTime();
    }

    /// <summary>`Uptime` stands still while the machine sleeps, but the date must not. A clock that is set back repeats no day, and no time
    /// passes when it is set right again.</summary>
    void CatchUpWithMachine()
    {
        const int Tolerance = 60_000;
        if (_machineTime is null)
            return;
        long slept = _machineTime().ToUnixTimeMilliseconds() - _machineOrigin - (long)(Uptime * 1000);
        if (slept < Tolerance)
            return;
        _machineOrigin += slept;
        MoveClock(TimeSpan.FromMilliseconds(slept));
    }

    void BeginDay(Session session)
    {
        if (session.Of<SeenDay>().Begins(Day))
            DayBegan?.Invoke(session);
    }

    void AnnounceTime()
    {
        foreach (var session in Playing)
            session.SendServerTime();
        _announcedDay = Day;
        Playing.ToList().ForEach(BeginDay);
        foreach (var session in Playing)
            TimeChanged?.Invoke(session);
    }
}

/// <summary>The last day that a role has seen.</summary>
class SeenDay
{
    int _day;

    /// <summary>True once on each day after the first.</summary>
    public bool Begins(int today)
    {
        bool isNew = _day != today && _day != 0;
        _day = today;
        return isNew;
    }
}

/// <summary>A state that is empty again on each day.</summary>
sealed class OfToday<T> : SeenDay where T : class, new()
{
    T _state = new();

    public T On(int today)
    {
        if (Begins(today))
            _state = new();
        return _state;
    }
}

sealed class ClockFeature : IServerFeature
{
    /// <summary>Times on the wire are 32-bit seconds, so the calendar cannot run on for ever.</summary>
    const int LastDay = 1000;

    public void Register(Server server)
    {
        server.Every(1, server.CheckMidnight);
        server.Command("day", "moves the date to this day since the server opened", (int day) =>
        {
            CommandException.ThrowIfOutside(day, 1, LastDay);
            server.MoveClock(TimeSpan.FromDays(day - server.Day));
        });
        server.Command("clock", "sets the time of day", (TimeOnly time) =>
            server.MoveClock(time.ToTimeSpan() - server.LocalTime.TimeOfDay));
    }
}
