namespace Willowgate;

/// The base of every store of a role: dropped, with all that it listens to, when the role leaves the world.
/// The next use makes an empty one. It hears nothing before that use, so an event that it must never miss
/// is subscribed in the feature's `Register`.
public abstract class RoleStore<T> : SingleInstance<T> where T : RoleStore<T>, new()
{
    /// `ResetStep.Role` for what the role keeps over a reconnection.
    protected RoleStore(ResetStep droppedAt = ResetStep.Stores) => WorldReset.Register(droppedAt, Drop);

    /// For what the store has started outside itself, such as timers.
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
