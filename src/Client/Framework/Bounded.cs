namespace Willowgate;

/// For collections that a server adds to and never removes from.
public static class Bounded
{
    /// The most entries that wait for the player, and the most that are kept by id.
    public const int MostWaiting = 100, MostKeys = 500;

    /// The oldest entry gives way when it is full.
    public static void EnqueueBounded<T>(this Queue<T> queue, T entry)
    {
        if (queue.Count >= MostWaiting)
            queue.Dequeue();
        queue.Enqueue(entry);
    }

    /// The oldest entry gives way when it is full.
    public static void AddBounded<T>(this List<T> list, T entry)
    {
        if (list.Count >= MostWaiting)
            list.RemoveAt(0);
        list.Add(entry);
    }

    /// A new key is ignored when it is full.
    public static void SetBounded<TKey, TValue>(this Dictionary<TKey, TValue> values, TKey key, TValue value) where TKey : notnull
    {
        if (values.Count < MostKeys || values.ContainsKey(key))
            values[key] = value;
    }
}
