namespace Willowgate.PracticeServer;

/// So many of a stack are about to be used. Slot, count, level and career have been checked.
public sealed record ItemUse(Session Session, item_info Item, ItemDef Row, int Count)
{
    public int Count { get; private set; } = Count;

    /// The rest of a batch that reaches a limit stays in the bag.
    public void Limit(long most) => Count = (int)Math.Clamp(most, 1, Count);

    /// Tells the player why not, and returns false.
    public bool Refuse(string reason)
    {
        Session.Tip(reason);
        return false;
    }
}

public sealed partial class Server
{
    internal Dictionary<ItemUse_Type, Func<ItemUse, bool>> ItemEffects { get; } = [];

    /// A role has thrown an item out of its bag.
    public event Action<Session, item_info>? ItemThrownAway;

    /// What using such items does, in place of any earlier effect. They are taken from the bag when it returns true.
    public void OnUseItem(ItemUse_Type use, Func<ItemUse, bool> effect) => ItemEffects[use] = effect;

    internal void RaiseItemThrownAway(Session session, item_info item) => ItemThrownAway?.Invoke(session, item);
}
