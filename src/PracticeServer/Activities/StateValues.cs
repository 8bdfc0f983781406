namespace Willowgate.PracticeServer;

/// <summary>A role's numbered state values: kept, sent at once, and sent again at each entering. They go out by rising index, which puts
/// each mask of reached prizes before its mask of claimed ones.</summary>
public sealed class PlayerValues : RoleState
{
    readonly SortedDictionary<int, long> _values = [];

    public long this[PlayerValue index] => _values.GetValueOrDefault((int)index);

    public void Set(PlayerValue index, long value) => Set([(index, value)]);

    /// <summary>Several in one message.</summary>
    public void Set(IReadOnlyList<(PlayerValue Index, long Value)> values)
    {
        Store(values);
        if (values.Count > 0)
            Send(Message(ValueSet.Player, values.Select(static pair => ((int)pair.Index, pair.Value))));
    }

    /// <summary>The value of a role that has none yet; it is sent at the next entering.</summary>
    public void SetIfAbsent(PlayerValue index, long value) => _values.TryAdd((int)index, value);

    internal static gs2c_variant_data_set Message(ValueSet set, IEnumerable<(int Index, long Value)> values)
    {
        var message = new gs2c_variant_data_set { variant_type = (int)set };
        message.variant_list.AddRange(values.Select(pair => new variant_data { index = pair.Index, value = pair.Value }));
        return message;
    }

    internal void Store(IEnumerable<(PlayerValue Index, long Value)> values)
    {
        foreach (var (index, value) in values)
            _values[(int)index] = value;
    }

    internal void SendAll() => Send(Message(ValueSet.Player, _values.Select(pair => (pair.Key, pair.Value))));
}

/// <summary>The numbered state values of the whole server: kept, sent to all at once, and sent again at each entering.</summary>
public sealed class ServerValues(Server server)
{
    readonly SortedDictionary<int, long> _values = [];

    public long this[ServerValue index] => _values.GetValueOrDefault((int)index);

    public void Set(ServerValue index, long value)
    {
        _values[(int)index] = value;
        foreach (var session in server.Playing)
            session.Send(PlayerValues.Message(ValueSet.Server, [((int)index, value)]));
    }

    /// <summary>The opening time comes first: on it the client builds its activities anew.</summary>
    internal void SendAll(Session session) => session.Send(PlayerValues.Message(ValueSet.Server,
        [((int)ServerValue.OpeningTime, Server.UnixSeconds(server.OpenedOn)), .. _values.Select(pair => (pair.Key, pair.Value))]));
}

public sealed partial class Server
{
    public ServerValues Values => field ??= new(this);
    public ActivitySchedule Activities => field ??= new(this);
}
