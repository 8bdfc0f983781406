namespace Willowgate;

/// <summary>The numbers that the server keeps for the player and for all, and who takes each of them. Features
/// register in `IFeature.Register`.</summary>
public sealed class StateValues : SingleInstance<StateValues>
{
    public const int Player = (int)ValueSet.Player, Server = (int)ValueSet.Server;

    readonly Dictionary<(int Set, int Index), Action<long>> _takers = [];

    /// <summary>Several takers of one value run in the order of their registration.</summary>
    public static void On(int set, int index, Action<long> take) =>
        instance._takers[(set, index)] = instance._takers.GetValueOrDefault((set, index)) + take;

    internal static void On(PlayerValue index, Action<long> take) => On(Player, (int)index, take);
    internal static void On(ServerValue index, Action<long> take) => On(Server, (int)index, take);

    public static bool IsTaken(int set, int index) => instance._takers.ContainsKey((set, index));

    [MessageHandler]
    static void Processergs2c_variant_data_set(gs2c_variant_data_set message)
    {
        using var changes = ActivityChanges.Gather();
        foreach (var entry in message.variant_list)
            instance._takers.GetValueOrDefault((message.variant_type, entry.index))?.Invoke(entry.value);
    }
}
