namespace Willowgate.PracticeServer;

/// <summary>Which activities are open, by their rows and by the command `activity`.</summary>
public sealed class ActivitySchedule(Server server)
{
    /// <summary>`End`: still open, but its end time has passed.</summary>
    public enum Override { Open, Close, End }

    const int Opens = 1, Closes = 2, NumbersOfWindow = 4, ForcedSeconds = 3600;

    /// <summary>The recharge ranking and the bowl are claimed after their end, so they stay open three days longer.</summary>
    const int ClaimSeconds = 3 * 24 * 3600;

    readonly Dictionary<int, Override> _overrides = [];
    Dictionary<int, (int Start, int End)>? _open;

    /// <summary>An activity has opened, closed or got other times, and the clients were told.</summary>
    public event Action<ActivityDef>? Changed;

    /// <summary>Answers the claims of a kind in place of the usual rules: session, row and prize index give the reply's code.</summary>
    public Dictionary<Activity_Type, Func<Session, ActivityDef, int, int>> ClaimsOfKind { get; } = [];

    Dictionary<int, (int Start, int End)> Open => _open ??= OpenNow();

    public bool IsOpen(int id) => Open.ContainsKey(id);
    public bool HasEnded(int id) => Open.TryGetValue(id, out var span) && span.End < server.NowSeconds;
    public int SecondsLeft(int id) => Open.TryGetValue(id, out var span) ? Math.Max(span.End - server.NowSeconds, 0) : 0;

    public void Force(int id, Override state)
    {
        _overrides[id] = state;
        Update();
    }

    /// <summary>Tells all clients what has opened and closed since the last call.</summary>
    internal void Update()
    {
        var (before, now) = (Open, OpenNow());
        _open = now;
        var opened = now.Except(before).ToList();
        var closed = before.Where(pair => !now.ContainsKey(pair.Key)).ToList();
        if (opened.Count + closed.Count == 0)
            return;
        foreach (var session in server.Playing)
        {
            Send(session, Closes, closed);
            Send(session, Opens, opened);
        }
        foreach (var pair in opened.Concat(closed))
            Changed?.Invoke(ActivityDefManager.GetDataByID(pair.Key)!);
    }

    internal void SendAll(Session session) => Send(session, Opens, [.. Open]);

    /// <summary>The client's reminder leads to the last one: to the latest that the role can join.</summary>
    static void Send(Session session, int type, List<KeyValuePair<int, (int Start, int End)>> activities)
    {
        var message = new gs2c_active_info { type = type };
        int level = session.Of<Progress>().Level;
        message.ids.AddRange(activities.OrderBy(pair => ActivityDefManager.GetDataByID(pair.Key)!.m_level <= level)
            .ThenBy(pair => pair.Value.Start)
            .Select(pair => new active_info { id = pair.Key, start_time = pair.Value.Start, end_time = pair.Value.End }));
        if (activities.Count > 0)
            session.Send(message);
    }

    Dictionary<int, (int, int)> OpenNow()
    {
        Dictionary<int, (int, int)> open = [];
        foreach (var row in ActivityDefManager.data.Values)
            if (SpanOf(row) is { } span)
                open[row.m_iD] = span;
        return open;
    }

    (int Start, int End)? SpanOf(ActivityDef row)
    {
        int today = Server.UnixSeconds(server.LocalTime.Date), tomorrow = Server.UnixSeconds(server.LocalTime.Date.AddDays(1));
        int now = server.NowSeconds;
        int longer = row.Kind is Activity_Type.RechargeRushValRanking or Activity_Type.TreasureBowlTable ? ClaimSeconds : 0;
        var scheduled = SpansOf(row).Where(span => span.Start <= now && now < span.End + longer).Cast<(int, int)?>().FirstOrDefault();
        return !_overrides.TryGetValue(row.m_iD, out var forced) ? scheduled : forced switch
        {
            Override.Open => scheduled ?? (today, tomorrow + ForcedSeconds),
            Override.End => (Server.UnixSeconds(server.OpenedOn.AddDays(-1)), today - 1),
            _ => null,
        };
    }

    /// <summary>A row with weekdays has windows of hours and minutes; any other runs from one day after the opening to another.</summary>
    IEnumerable<(int Start, int End)> SpansOf(ActivityDef row)
    {
        int[] times = [.. Cells.Numbers(row.m_times).SelectMany(entry => entry)];
        var today = server.LocalTime.Date;
        if (row.m_days.Length > 0)
            return !Cells.Numbers(row.m_days).Any(day => day[0] % 7 == (int)today.DayOfWeek) ? []
                : times.Chunk(NumbersOfWindow).Select(window => (At(today, window[0], window[1]), At(today, window[2], window[3])));
        return times is [var fromDay, var fromHour, var fromMinute, var toDay, var toHour, var toMinute]
            ? [(At(server.OpenedOn.AddDays(fromDay - 1), fromHour, fromMinute), At(server.OpenedOn.AddDays(toDay - 1), toHour, toMinute))]
            : [];

        static int At(DateTime day, int hour, int minute) => Server.UnixSeconds(day.AddHours(hour).AddMinutes(minute));
    }
}
