namespace Willowgate;

/// The steps in which a world is taken apart, in their order.
public enum ResetStep
{
    /// What acts by itself: fights, paths, picking up, guides, the heartbeat.
    Stop,
    /// What is to be remembered.
    Save,
    /// The server hears of it, and the connection closes.
    Disconnect,
    Windows,
    Units,
    Hero,
    /// What was learned about the role and its surroundings.
    Stores,
    /// What the role keeps when it returns by itself: guild, camp, rank.
    Role,
    Effects,
}

/// Whatever belongs to one role registers here how it is cleared when the role leaves the world.
public static class WorldReset
{
    static readonly List<Action>[] s_clears = [.. Enum.GetValues<ResetStep>().Select(_ => new List<Action>())];

    /// Registered once for the whole run; the first registered is cleared first.
    public static void Register(ResetStep step, Action clear)
    {
        if (!s_clears[(int)step].Contains(clear))
            s_clears[(int)step].Add(clear);
    }

    /// One that fails holds up none of the others.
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
