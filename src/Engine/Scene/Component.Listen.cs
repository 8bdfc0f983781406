namespace Engine;

// `Listen` belongs in `OnEnabled` and ends when the component is hidden or destroyed.
// `ListenAlways` belongs in `OnCreated` and ends when it is destroyed. `Subscriber` describes the forms.
public abstract partial class Component
{
    Subscriber? _untilHidden, _untilDestroyed;

    Subscriber UntilHidden => _untilHidden ??= new();
    Subscriber UntilDestroyed => _untilDestroyed ??= new();

    public void Listen(IEvent source, Action handler) => UntilHidden.Listen(source, handler);
    public void Listen<T>(IEvent<T> source, T handler) where T : Delegate => UntilHidden.Listen(source, handler);
    public void Listen<TKey>(IEventBus<TKey> bus, TKey key, Delegate handler) => UntilHidden.Listen(bus, key, handler);
    public void Listen<T>(DelegateField<T> field, T handler) where T : Delegate => UntilHidden.Listen(field, handler);
    public void Listen<T>(Action<T> add, Action<T> remove, T handler) where T : Delegate => UntilHidden.Listen(add, remove, handler);

    public void ListenAlways(IEvent source, Action handler) => UntilDestroyed.Listen(source, handler);
    public void ListenAlways<T>(IEvent<T> source, T handler) where T : Delegate => UntilDestroyed.Listen(source, handler);
    public void ListenAlways<TKey>(IEventBus<TKey> bus, TKey key, Delegate handler) => UntilDestroyed.Listen(bus, key, handler);
    public void ListenAlways<T>(DelegateField<T> field, T handler) where T : Delegate => UntilDestroyed.Listen(field, handler);
    public void ListenAlways<T>(Action<T> add, Action<T> remove, T handler) where T : Delegate =>
        UntilDestroyed.Listen(add, remove, handler);

    internal void StopListening(bool isDestroyed)
    {
        _untilHidden?.StopListening();
        if (isDestroyed)
            _untilDestroyed?.StopListening();
    }
}
