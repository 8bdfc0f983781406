namespace Willowgate;

public interface IPool
{
    void Clear();
}

/// <summary>An object pool; the last one returned is reused first.</summary>
public abstract class Pool<T> : IPool where T : class
{
    readonly Stack<T> _free = new();
    // Searching the stack at each return would be linear in the pool's size.
    readonly HashSet<T> _isFree = new(ReferenceEqualityComparer.Instance);

    public T Spawn()
    {
        T taken;
        do
        {
            if (!_free.TryPop(out taken!))
            {
                taken = Create();
                break;
            }
            _isFree.Remove(taken);
        }
        while (!IsUsable(taken));
        Show(taken);
        return taken;
    }

    /// <summary>Returning an object twice changes nothing.</summary>
    public void Free(T? back)
    {
        if (back is null || !_isFree.Add(back))
            return;
        _free.Push(back);
        Hide(back);
    }

    public virtual void Clear()
    {
        _free.Clear();
        _isFree.Clear();
    }

    protected abstract T Create();
    protected abstract void Hide(T back);
    protected abstract void Show(T taken);
    protected virtual bool IsUsable(T taken) => true;
}

/// <summary>A bounded, prefilled pool of plain objects; 0 = unbounded.</summary>
public sealed class ClassObjectPool<T> where T : class, new()
{
    readonly Stack<T> _free = new();
    readonly HashSet<T> _isFree = new(ReferenceEqualityComparer.Instance);
    readonly int _maxCount;

    public ClassObjectPool(int maxcount)
    {
        _maxCount = maxcount;
        for (int i = 0; i < maxcount; i++)
            Recycle(new T());
    }

    public T? Spawn(bool createIfPoolEmpty)
    {
        if (!_free.TryPop(out var taken))
            return createIfPoolEmpty ? new T() : null;
        _isFree.Remove(taken);
        return taken;
    }

    /// <summary>False when the pool is full, or holds the object already.</summary>
    public bool Recycle(T? back)
    {
        if (back is null || (_maxCount > 0 && _free.Count >= _maxCount) || !_isFree.Add(back))
            return false;
        _free.Push(back);
        return true;
    }
}
