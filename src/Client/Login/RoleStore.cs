namespace Willowgate;

/// The base of every per-role store: dropped, with its subscriptions, when the role leaves the world. The next use creates an empty
/// one. It receives no events before that use, so an event that it must never miss is subscribed in the feature's `Register`.
public abstract class RoleStore<T> : SingleInstance<T> where T : RoleStore<T>, new()
{
    /// `ResetStep.Role` for what the role keeps over an automatic login or a hand-over.
    protected RoleStore(ResetStep droppedAt = ResetStep.Stores) => WorldReset.Register(droppedAt, Drop);

    /// Override to stop what the store has started, such as timers.
    protected virtual void OnDropped() { }

    static void Drop()
    {
        if (Existing is not { } store)
            return;
        try
        {
            store.OnDropped();
        }
        finally
        {
            store.Destroy();
        }
    }
}
