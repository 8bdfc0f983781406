namespace Willowgate.Protocol;

/// <summary>Messages that were taken out of the pools and have not come back.</summary>
public static class PooledMessages
{
    static int s_inUse;

    public static int InUse => Volatile.Read(ref s_inUse);

    internal static void Count(int more) => Interlocked.Add(ref s_inUse, more);
}

/// <summary>Cleared records of messages whose handler copies what it needs. Taken on the socket's
/// thread, given back on the main thread.</summary>
static class Pool<T> where T : class, IRecord
{
    static readonly Stack<T> s_free = [];

    public static T? Take()
    {
        if (s_free.Count == 0)      // read without the lock: at worst one more is made
            return null;
        lock (s_free)
            return s_free.TryPop(out var free) ? free : null;
    }

    public static void Give(T? record)
    {
        if (record == null)
            return;
        record.Clear();
        lock (s_free)
            s_free.Push(record);
    }

    public static void Give(List<T> records)
    {
        foreach (var record in records)
            Give(record);
        records.Clear();
    }
}
