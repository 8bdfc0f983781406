namespace Willowgate;

/// A bus: handlers wait for a key and are called when it is raised, the last registered first. Main thread only.
public class EventControler<TKey> where TKey : notnull
{
    // An array is replaced, never changed: a raise goes on over the one with which it began.
    readonly Dictionary<TKey, Delegate[]> _handlers = [];

    public void AddEvent(TKey key, Action handler) => Add(key, handler);
    public void AddEvent<A>(TKey key, Action<A> handler) => Add(key, handler);
    public void AddEvent<A, B>(TKey key, Action<A, B> handler) => Add(key, handler);

    public void RemoveEvent(TKey key, Action handler) => Remove(key, handler);
    public void RemoveEvent<A>(TKey key, Action<A> handler) => Remove(key, handler);
    public void RemoveEvent<A, B>(TKey key, Action<A, B> handler) => Remove(key, handler);

    public void OnEvent(TKey key) => Raise(key, 0, 0, static (handler, _, _) => Fit(handler as Action).Invoke());
    public void OnEvent<A>(TKey key, A a) => Raise(key, a, 0, static (handler, a, _) => Fit(handler as Action<A>).Invoke(a));
    public void OnEvent<A, B>(TKey key, A a, B b) => Raise(key, a, b, static (handler, a, b) => Fit(handler as Action<A, B>).Invoke(a, b));

    static T Fit<T>(T? handler) where T : Delegate =>
        handler ?? throw new ArgumentException($"a handler does not take the arguments of {typeof(T)}");

    void Raise<A, B>(TKey key, A a, B b, Action<Delegate, A, B> call)
    {
        if (!_handlers.TryGetValue(key, out var handlers))
            return;
        for (var i = handlers.Length - 1; i >= 0; i--)
        {
            if (_handlers[key] != handlers && !_handlers[key].Contains(handlers[i]))
                continue;
            try
            {
                call(handlers[i], a, b);
            }
            catch (Exception e)
            {
                Log.Error($"event {key}: {e}");
            }
        }
    }

    void Add(TKey key, Delegate handler) => _handlers[key] = [.. _handlers.GetValueOrDefault(key) ?? [], handler];

    void Remove(TKey key, Delegate handler)
    {
        var handlers = _handlers.GetValueOrDefault(key) ?? [];
        if (Array.IndexOf(handlers, handler) is >= 0 and var at)
            _handlers[key] = [.. handlers[..at], .. handlers[(at + 1)..]];
    }
}
