using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>An event. Handlers bound in a template run first, then those added by code, in order. Raised from inside its own handlers it
/// only replaces the value that the remaining ones get.</summary>
public class Signal<T> : ISignal
{
    readonly List<Entry> _entries = [];
    int _bound;
    T _value = default!;
    bool _running, _changed;

    readonly record struct Entry(Delegate? Call, BoundHandler? Bound);

    public int Count
    {
        get
        {
            int count = 0;
            foreach (var entry in _entries)
                if (entry != default)
                    count++;
            return count;
        }
    }

    public void Add(Action handler) => AddCall(handler);
    public void Add(Action<SceneObject> handler) => AddCall(handler);
    public void Add(Action<SceneObject, T> handler) => AddCall(handler);

    public void Remove(Action handler) => RemoveCall(handler);
    public void Remove(Action<SceneObject> handler) => RemoveCall(handler);
    public void Remove(Action<SceneObject, T> handler) => RemoveCall(handler);

    /// <summary>Replaces all handlers with this one.</summary>
    public void Set(Action handler) { Clear(); AddCall(handler); }
    public void Set(Action<SceneObject> handler) { Clear(); AddCall(handler); }
    public void Set(Action<SceneObject, T> handler) { Clear(); AddCall(handler); }

    public void Clear()
    {
        for (int i = 0; i < _entries.Count; i++)
            _entries[i] = default;
        _changed = true;
        Compact();
    }

    /// <summary>Runs the first handler that a template bound, no other.</summary>
    public void RunFirst()
    {
        foreach (var entry in _entries)
            if (entry.Bound is { } bound)
            {
                Call(entry, bound.Sender, _value);
                return;
            }
    }

    public void Raise(SceneObject sender, T value)
    {
        _value = value;
        if (_running)
            return;
        _running = true;
        int count = _entries.Count;
        for (int i = 0; i < count; i++)
            Call(_entries[i], sender, _value);
        _running = false;
        Compact();
    }

    [SuppressMessage("Design", "CA1031", Justification = "one broken handler must not keep the others from running")]
    static void Call(Entry entry, SceneObject sender, T value)
    {
        try
        {
            switch (entry.Call)
            {
                case Action plain: plain(); break;
                case Action<SceneObject> withSender: withSender(sender); break;
                case Action<SceneObject, T> withValue: withValue(sender, value); break;
                default: entry.Bound?.Run(sender, value); break;
            }
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    void AddCall(Delegate handler) => _entries.Add(new(handler, null));

    void RemoveCall(Delegate handler)
    {
        for (int i = 0; i < _entries.Count; i++)
            if (handler.Equals(_entries[i].Call))
            {
                _entries[i] = default;
                _changed = true;
                Compact();
                return;
            }
    }

    void Compact()
    {
        if (_running || !_changed)
            return;
        _changed = false;
        _entries.RemoveAll(static entry => entry == default);
        _bound = 0;
        while (_bound < _entries.Count && _entries[_bound].Bound is not null)
            _bound++;
    }

    void ISignal.Bind(BoundHandler handler) => _entries.Insert(_bound++, new(null, handler));

    void ISignal.BindLike(ISignal original)
    {
        var from = (Signal<T>)original;
        for (int i = 0; i < from._bound; i++)
            if (from._entries[i].Bound is { } bound)
                ((ISignal)this).Bind(bound.ForClone());
    }
}

/// <summary>A signal without a value.</summary>
public sealed class Signal : Signal<bool>
{
    public void Raise(SceneObject sender) => Raise(sender, true);
}

interface ISignal
{
    void Bind(BoundHandler handler);
    void BindLike(ISignal original);
}
