namespace Willowgate.PracticeServer;

/// A role's numbered state values: kept, sent at once, and sent again at each entering.
public sealed class PlayerValues : RoleState
{
    const int PlayerSet = 1;

    readonly SortedDictionary<int, long> _values = [];

    public long this[int index] => _values.GetValueOrDefault(index);

    public void Set(int index, long value)
    {
        _values[index] = value;
        Send(new gs2c_variant_data_set { variant_type = PlayerSet, variant_list = { new variant_data { index = index, value = value } } });
    }

    /// The value of a role that has none yet; it is sent at the next entering.
    public void SetIfAbsent(int index, long value) => _values.TryAdd(index, value);

    internal void SendAll()
    {
        var message = new gs2c_variant_data_set { variant_type = PlayerSet };
        message.variant_list.AddRange(_values.Select(pair => new variant_data { index = pair.Key, value = pair.Value }));
        Send(message);
    }
}

sealed class PlayerValuesFeature : IServerFeature
{
    public void Register(Server server) => server.Entered += static session => session.Of<PlayerValues>().SendAll();
}
