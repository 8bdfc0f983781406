namespace Engine;

/// <summary>Components that want one kind of tick, in the order in which they were added.</summary>
sealed class TickList(int place, Callback callback)
{
    Component?[] _items = new Component?[256];
    int _count, _holes;

    public void Add(Component component)
    {
        if (component.Slots[place] != 0)
            return;
        if (_count == _items.Length)
            Array.Resize(ref _items, _count * 2);
        _items[_count++] = component;
        component.Slots[place] = _count;
    }

    public void Remove(Component component)
    {
        int slot = component.Slots[place];
        if (slot == 0)
            return;
        _items[slot - 1] = null;
        component.Slots[place] = 0;
        _holes++;
    }

    /// <summary>Ticks those that were in the list when the run began.</summary>
    public void Run()
    {
        if (_holes > 0)
            Close();
        int count = _count;
        for (int i = 0; i < count; i++)
            if (_items[i] is { Started: true } component)
                component.Call(callback);
    }

    public void Clear()
    {
        Array.Clear(_items);
        _count = _holes = 0;
    }

    void Close()
    {
        int kept = 0;
        for (int i = 0; i < _count; i++)
            if (_items[i] is { } component)
            {
                _items[kept++] = component;
                component.Slots[place] = kept;
            }
        Array.Clear(_items, kept, _count - kept);
        _count = kept;
        _holes = 0;
    }
}
