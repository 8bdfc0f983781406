namespace Engine;

/// <summary>Something to listen to. `Subscribe` returns the action that unsubscribes.</summary>
public interface IEvent
{
    /// <summary>The handler is called without the values that the event carries.</summary>
    Action Subscribe(Action handler);
}

/// <summary>An event whose values a `THandler` takes.</summary>
public interface IEvent<THandler> : IEvent where THandler : Delegate
{
    Action Subscribe(THandler handler);
}

/// <summary>Events by key, whose values are checked only when they are raised.</summary>
public interface IEventBus<TKey>
{
    Action Subscribe(TKey key, Delegate handler);
}

/// <summary>Names a field of a delegate type: `() => ref owner.field`.</summary>
public delegate ref THandler? DelegateField<THandler>() where THandler : Delegate;

/// <summary>Groups subscriptions so that they end together. The same handler on the same event counts once.</summary>
public class Subscriber
{
    readonly record struct Subscription(object Source, object? Key, Delegate Handler, Action Unsubscribe);

    List<Subscription>? _subscriptions;

    protected internal void Listen(IEvent source, Action handler)
    {
        if (IsNew(source, null, handler))
            _subscriptions!.Add(new(source, null, handler, source.Subscribe(handler)));
    }

    protected internal void Listen<THandler>(IEvent<THandler> source, THandler handler) where THandler : Delegate
    {
        if (IsNew(source, null, handler))
            _subscriptions!.Add(new(source, null, handler, source.Subscribe(handler)));
    }

    protected internal void Listen<TKey>(IEventBus<TKey> bus, TKey key, Delegate handler)
    {
        if (IsNew(bus, key, handler))
            _subscriptions!.Add(new(bus, key, handler, bus.Subscribe(key, handler)));
    }

    protected internal void Listen<THandler>(DelegateField<THandler> field, THandler handler) where THandler : Delegate
    {
        if (!IsNew(field, null, handler))
            return;
        field() = (THandler)Delegate.Combine(field(), handler);
        _subscriptions!.Add(new(field, null, handler, () => field() = (THandler?)Delegate.Remove(field(), handler)));
    }

    /// <summary>For a C# event: `Listen&lt;Action>(h => owner.Changed += h, h => owner.Changed -= h, Draw)`.</summary>
    protected internal void Listen<THandler>(Action<THandler> add, Action<THandler> remove, THandler handler) where THandler : Delegate
    {
        if (!IsNew(add, null, handler))
            return;
        add(handler);
        _subscriptions!.Add(new(add, null, handler, () => remove(handler)));
    }

    protected internal void StopListening()
    {
        if (_subscriptions is null)
            return;
        foreach (var subscription in _subscriptions)
            subscription.Unsubscribe();
        _subscriptions.Clear();
    }

    bool IsNew(object source, object? key, Delegate handler)
    {
        foreach (var known in _subscriptions ??= [])
            if (known.Source.Equals(source) && Equals(known.Key, key) && known.Handler.Equals(handler))
                return false;
        return true;
    }
}
