namespace Willowgate;

/// <summary>The base of every per-role store: dropped, with its subscriptions, when the role leaves the world. The
/// next use creates an empty one. It receives no events before that use, so an event that it must never miss is
/// subscribed in the feature's `Register`.</summary>
public abstract class RoleStore<T> : SingleInstance<T> where T : RoleStore<T>, new()
{
    /// <summary>`ResetStep.Role` for what the role keeps over an automatic login or a hand-over.</summary>
    protected RoleStore(ResetStep droppedAt = ResetStep.Stores) => WorldReset.Register(droppedAt, Drop);

    /// <summary>Override to stop what the store has started, such as timers.</summary>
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
