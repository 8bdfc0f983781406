namespace Willowgate;

/// The nodes that a search has still to look at, the most promising first. Among equals the order is that of a
/// plain binary heap; the ways that are found depend on it.
sealed class OpenNodes(int room)
{
    readonly List<(int Node, float Promise)> _heap = new(room);

    public void Clear() => _heap.Clear();

    public void Add(int node, float promise)
    {
        int at = _heap.Count;
        _heap.Add((node, promise));
        while (at > 0)
        {
            int parent = (at - 1) >> 1;
            if (_heap[parent].Promise <= promise)
                break;
            _heap[at] = _heap[parent];
            at = parent;
        }
        _heap[at] = (node, promise);
    }

    /// -1 when there is none.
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
            if (child + 1 < count && _heap[child + 1].Promise < _heap[child].Promise)
                child++;
            if (_heap[child].Promise >= moved.Promise)
                break;
            _heap[at] = _heap[child];
            at = child;
        }
        if (count > 0)
            _heap[at] = moved;
        return taken;
    }
}
