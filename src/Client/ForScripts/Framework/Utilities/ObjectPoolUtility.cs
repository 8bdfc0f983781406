namespace Willowgate;

/// <summary>A pool that lists the objects in use; the first one returned is reused first.</summary>
public sealed class ObjectPoolUtility<T> where T : class, new()
{
    readonly Queue<T> _unused = [];
    readonly List<T> _using = [];

    public IReadOnlyList<T> usingObjects => _using;

    public T Spawn()
    {
        _using.Add(_unused.TryDequeue(out var free) ? free : new T());
        return _using[^1];
    }

    /// <summary>Returning an object twice changes nothing.</summary>
    public bool Recycle(T item)
    {
        if (_using.Remove(item) || !_unused.Contains(item))
            _unused.Enqueue(item);
        return true;
    }
}
