namespace Willowgate;

/// The numbered values that the server keeps for a player or for itself. Features register their takers in `IFeature.Register`.
public sealed class StateValues : SingleInstance<StateValues>
{
    /// The two sets.
    public const int Player = 1, Server = 2;

    readonly Dictionary<(int Set, int Index), Action<long>> _takers = [];

    public static void On(int set, int index, Action<long> take) => instance._takers[(set, index)] = instance._takers.GetValueOrDefault((set, index)) + take;

    [MessageHandler]
    static void Processergs2c_variant_data_set(gs2c_variant_data_set message)
    {
        foreach (var entry in message.variant_list)
            instance._takers.GetValueOrDefault((message.variant_type, entry.index))?.Invoke(entry.value);
    }
}

/// Hands the state values of earlier folders on to them.
sealed class ActivitiesStateValuesFeature : IFeature
{
    const int AutoPickIndex = 50;

    public void Register() => StateValues.On(StateValues.Player, AutoPickIndex, static value =>
    {
        DropItemManager.instance.AutoPick = value == 1;
        UIEventManager.instance.OnEvent(UIEventEnum.AutoPickChanged);
    });
}
