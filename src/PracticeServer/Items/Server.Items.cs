namespace Willowgate.PracticeServer;

/// <summary>So many of a stack are about to be used. Slot, count, level and career have been checked.</summary>
public sealed record ItemUse(Session Session, item_info Item, ItemDef Row, int Count)
{
    public int Count { get; private set; } = Count;

    /// <summary>The rest of a batch that reaches a limit stays in the bag.</summary>
    public void Limit(long most) => Count = (int)Math.Clamp(most, 1, Count);

    /// <summary>Tells the player why not, and returns false.</summary>
    public bool Refuse(string reason)
    {
        Session.Tip(reason);
        return false;
    }
}

public sealed partial class Server
{
    internal Dictionary<ItemUse_Type, Func<ItemUse, bool>> ItemEffects { get; } = [];

    /// <summary>A role has thrown an item out of its bag.</summary>
    public event Action<Session, item_info>? ItemThrownAway;

    /// <summary>What using such items does, in place of any earlier effect. They are taken from the bag when it returns true.</summary>
    public void OnUseItem(ItemUse_Type use, Func<ItemUse, bool> effect) => ItemEffects[use] = effect;

    internal void RaiseItemThrownAway(Session session, item_info item) => ItemThrownAway?.Invoke(session, item);
}
