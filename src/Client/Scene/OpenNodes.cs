namespace Willowgate;

/// <summary>The open list of a search, lowest priority value first. Ties break as in a plain binary heap;
/// the paths found depend on that.</summary>
sealed class OpenNodes(int capacity)
{
    readonly List<(int Node, float Priority)> _heap = new(capacity);

    public void Clear() => _heap.Clear();

    public void Add(int node, float priority)
    {
        int at = _heap.Count;
        _heap.Add((node, priority));
        while (at > 0)
        {
            int parent = (at - 1) >> 1;
            if (_heap[parent].Priority <= priority)
                break;
            _heap[at] = _heap[parent];
            at = parent;
        }
        _heap[at] = (node, priority);
    }

    /// <summary>-1 when there is none.</summary>
    public int Take()
    {
        if (_heap.Count == 0)
            return -1;
        int taken = _heap[0].Node, count = _heap.Count - 1;
        var moved = _heap[count];
        _heap.RemoveAt(count);
        int at = 0;
        while (2 * at + 1 < count)
        {
            int child = 2 * at + 1;
            if (child + 1 < count && _heap[child + 1].Priority < _heap[child].Priority)
                child++;
            if (_heap[child].Priority >= moved.Priority)
                break;
            _heap[at] = _heap[child];
            at = child;
        }
        if (count > 0)
            _heap[at] = moved;
        return taken;
    }
}
