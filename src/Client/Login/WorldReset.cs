namespace Willowgate;

/// The steps of tearing the world down, in their order.
public enum ResetStep
{
    /// Automatic actions stop: fighting, path following, picking up, guides, the heartbeat.
    Stop,
    /// Settings are saved.
    Save,
    /// The leave request is sent, and the connection closes.
    Disconnect,
    Windows,
    Units,
    Hero,
    /// The data of the role and its surroundings.
    Stores,
    /// Data that survives an automatic login or a hand-over: guild, camp, rank.
    Role,
    Effects,
}

/// Everything that belongs to one role registers here how it is cleared when the role leaves the world.
public static class WorldReset
{
    static readonly List<Action>[] s_clears = [.. Enum.GetValues<ResetStep>().Select(_ => new List<Action>())];

    /// Registered once for the whole run; the first registered is cleared first.
    public static void Register(ResetStep step, Action clear)
    {
        if (!s_clears[(int)step].Contains(clear))
            s_clears[(int)step].Add(clear);
    }

    /// An exception in one action does not stop the others.
    public static void Run(ResetStep step)
    {
        foreach (var clear in s_clears[(int)step].ToArray())
        {
            try
            {
                clear();
            }
            catch (Exception e)
            {
                Log.Error($"Leaving the world, {step}: {e}");
            }
        }
    }
}
