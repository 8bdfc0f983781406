namespace Willowgate;

/// <summary>What tells the player of something that he got: a line, or a card that offers it. It waits while a wheel turns
/// that is still to show the same.</summary>
public static class GainNews
{
    const int MostWaiting = 64;

    static readonly List<Action> s_waiting = [];

    /// <summary>When it ends, all that waits is told.</summary>
    public static bool IsHeld
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (value)
                return;
            Action[] due = [.. s_waiting];
            s_waiting.Clear();
            Array.ForEach(due, static tell => tell());
        }
    }

    /// <summary>True when the news must wait; it is told again later.</summary>
    public static bool Postpone(Action tell)
    {
        if (IsHeld && s_waiting.Count < MostWaiting)
            s_waiting.Add(tell);
        return IsHeld;
    }

    /// <summary>What still waits concerns a role that has left.</summary>
    public static void Forget() => s_waiting.Clear();
}
