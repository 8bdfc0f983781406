namespace Willowgate.PracticeServer;

/// The server's clock and calendar, which `day` and `clock` can set.
public sealed partial class Server
{
    const int DefaultDay = 5;

    static readonly TimeSpan s_timeZone = TimeSpan.FromHours(8);

    /// A manual clock always starts on this Wednesday morning, so that no test depends on when it runs. The dates of the next weeks are as
    /// long as dates get.
    static readonly DateTime s_fixedStart = new(2026, 10, 28, 10, 0, 0);

    /// Unix milliseconds at second 0 of `Uptime`.
    long _clockOrigin;
    int _announcedDay = DefaultDay;

    /// The same by the machine's clock, which `day` and `clock` do not move.
    readonly Func<DateTimeOffset>? _machineTime;
    long _machineOrigin;

    /// A new day has begun for a role: at midnight or by `day`, before `TimeChanged`; or at its return, after `Entered`.
    public event Action<Session>? DayBegan;

    /// Raised for each playing role after `day`, `clock` and midnight: a feature sends its state again.
    public event Action<Session>? TimeChanged;

    /// Seconds since the start. It never jumps: cooldowns and durations are measured by it.
    public double Uptime => _loop.Time;

    /// Server time: Unix time in milliseconds.
    public long Now => TimestampAt(Uptime);

    /// Server time: Unix time in seconds.
    public int NowSeconds => (int)(Now / 1000);

    /// Date and time in the server's time zone.
    public DateTime LocalTime => DateTime.UnixEpoch.AddMilliseconds(Now) + s_timeZone;

    /// The date on which the server opened.
    public DateTime OpenedOn { get; }

    /// Days since the server opened; the day of opening is the first.
    public int Day => (LocalTime.Date - OpenedOn).Days + 1;

    /// The Unix time of a date in the server's time zone.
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

    /// `Uptime` stands still while the machine sleeps, but the date must not. A clock that is set back repeats no day, and no time passes
    /// when it is set right again.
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

/// The last day that a role has seen.
class SeenDay
{
    int _day;

    /// True once on each day after the first.
    public bool Begins(int today)
    {
        bool isNew = _day != today && _day != 0;
        _day = today;
        return isNew;
    }
}

/// A state that is empty again on each day.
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
    /// Times on the wire are 32-bit seconds, so the calendar cannot run on for ever.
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
