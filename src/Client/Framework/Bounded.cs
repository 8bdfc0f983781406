namespace Willowgate;

/// <summary>For collections that a server adds to and never removes from.</summary>
public static class Bounded
{
    /// <summary>The most entries that wait for the player, and the most that are kept by id.</summary>
    public const int MostWaiting = 100, MostKeys = 500;

    /// <summary>The oldest entry gives way when it is full.</summary>
    public static void EnqueueBounded<T>(this Queue<T> queue, T entry)
    {
        if (queue.Count >= MostWaiting)
            queue.Dequeue();
        queue.Enqueue(entry);
    }

    /// <summary>The oldest entry gives way when it is full.</summary>
    public static void AddBounded<T>(this List<T> list, T entry)
    {
        if (list.Count >= MostWaiting)
            list.RemoveAt(0);
        list.Add(entry);
    }

    /// <summary>A new key is ignored when it is full.</summary>
    public static void SetBounded<TKey, TValue>(this Dictionary<TKey, TValue> values, TKey key, TValue value) where TKey : notnull
    {
        if (values.Count < MostKeys || values.ContainsKey(key))
            values[key] = value;
    }
}
