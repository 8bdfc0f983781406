namespace Willowgate;

/// <summary>The steps of tearing the world down, in their order.</summary>
public enum ResetStep
{
    /// <summary>Automatic actions stop: fighting, path following, picking up, guides, the heartbeat.</summary>
    Stop,
    /// <summary>Settings are saved.</summary>
    Save,
    /// <summary>The leave request is sent, and the connection closes.</summary>
    Disconnect,
    Windows,
    Units,
    Hero,
    /// <summary>The data of the role and its surroundings.</summary>
    Stores,
    /// <summary>Data that survives an automatic login or a hand-over: guild, camp, rank.</summary>
    Role,
    Effects,
}

/// <summary>Everything that belongs to one role registers here how it is cleared when the role leaves the world.</summary>
public static class WorldReset
{
    static readonly List<Action>[] s_clears = [.. Enum.GetValues<ResetStep>().Select(_ => new List<Action>())];

    /// <summary>Registered once for the whole run; the first registered is cleared first.</summary>
    public static void Register(ResetStep step, Action clear)
    {
        if (!s_clears[(int)step].Contains(clear))
            s_clears[(int)step].Add(clear);
    }

    /// <summary>An exception in one action does not stop the others.</summary>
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
