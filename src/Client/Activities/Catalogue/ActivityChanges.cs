namespace Willowgate;

/// <summary>Gathers the changes of reward records, so that each sorts its prizes and raises its events once for a whole message.</summary>
public static class ActivityChanges
{
    static readonly List<RewardActivityDataBase> s_changed = [];
    static int s_depth;

    /// <summary>Changes wait until the outermost of these scopes ends.</summary>
    public static Scope Gather()
    {
        s_depth++;
        return default;
    }

    internal static void Note(RewardActivityDataBase record)
    {
        using var scope = Gather();
        if (!s_changed.Contains(record))
            s_changed.Add(record);
    }

    public readonly ref struct Scope
    {
        public void Dispose()
        {
            if (--s_depth > 0)
                return;
            while (s_changed is [var record, ..])
            {
                s_changed.RemoveAt(0);
                record.Publish();
            }
        }
    }
}
