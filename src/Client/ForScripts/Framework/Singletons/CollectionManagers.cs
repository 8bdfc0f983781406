namespace Willowgate;

/// <summary>A singleton around one dictionary.</summary>
public class MapManager<TSelf, TKey, TValue> : SingletonGeneric<TSelf> where TSelf : class, new() where TKey : notnull
{
    readonly Dictionary<TKey, TValue> _map = [];

    public int Count => _map.Count;

    public bool Has(TKey key) => _map.ContainsKey(key);
    public TValue? Get(TKey key) => _map.GetValueOrDefault(key);
    public void Set(TKey key, TValue value) => _map[key] = value;
    public void Add(TKey key, TValue value) => Set(key, value);
    public void Remove(TKey key) => _map.Remove(key);

    /// <summary>Returns the number of entries removed.</summary>
    public int Clear()
    {
        int count = Count;
        _map.Clear();
        return count;
    }

    /// <summary>The callback may change the map: removed keys are skipped, added ones are not visited.</summary>
    public void DoIteration(Action<TKey, TValue>? callback)
    {
        foreach (var key in _map.Keys.ToArray())
            if (_map.TryGetValue(key, out var value))
                callback?.Invoke(key, value);
    }
}

/// <summary>A singleton around one list.</summary>
public class ListManager<TSelf, TElement> : SingletonGeneric<TSelf> where TSelf : class, new()
{
    readonly List<TElement> _list = [];

    public int Count => _list.Count;

    public bool Has(TElement obj) => _list.Contains(obj);
    public void Remove(TElement obj) => _list.Remove(obj);

    public void Add(TElement? obj)
    {
        if (obj is not null)
            _list.Add(obj);
    }

    /// <summary>Returns the number of entries removed.</summary>
    public int Clear()
    {
        int count = Count;
        _list.Clear();
        return count;
    }

    /// <summary>Visits a copy, so the callback may change the list.</summary>
    public void DoIteration(Action<TElement>? callback)
    {
        foreach (var element in _list.ToArray())
            callback?.Invoke(element);
    }
}
