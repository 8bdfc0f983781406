using System.Threading.Channels;

namespace Willowgate;

/// <summary>A queue between threads that makes writers wait while it is full and readers while it is empty.</summary>
public sealed class BlockChannel<T>(int maxSize = int.MaxValue) where T : class
{
    readonly Channel<T> _items = Channel.CreateBounded<T>(maxSize);

    public int Count => _items.Reader.Count;
    public bool IsEmpry => Count < 1;

    /// <summary>After `Close` the item is dropped.</summary>
    public void Write(T item)
    {
        while (!_items.Writer.TryWrite(item) && _items.Writer.WaitToWriteAsync().AsTask().Result) { }
    }

    /// <summary>Null once it is closed and empty.</summary>
    public T? Read() => ReadAsync().Result;

    public async Task<T?> ReadAsync()
    {
        while (await _items.Reader.WaitToReadAsync().ConfigureAwait(false))
            if (TryRead(out var item))
                return item;
        return null;
    }

    public bool TryRead(out T? item) => _items.Reader.TryRead(out item);

    public void Clear()
    {
        while (TryRead(out _)) { }
    }

    /// <summary>What is queued can still be read.</summary>
    public void Close() => _items.Writer.TryComplete();
}
