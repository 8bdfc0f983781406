namespace Willowgate;

/// <summary>The event bus between features and windows. Its keys are in `UIEventEnum` and fix the types of the values.</summary>
public sealed class UIEventManager
{
    public static UIEventManager instance => SingleInstance<UIEventManager>.instance;

    /// <summary>The same bus without types, for scripts and for numbers from tables.</summary>
    public EventControler<int> ByNumber { get; } = new();

    /// <summary>The total number of handlers.</summary>
    public int Count => ByNumber.Count;

    public void OnEvent(UIEvent key) => ByNumber.OnEvent(key.Number);
    public void OnEvent<A>(UIEvent<A> key, A a) => ByNumber.OnEvent(key.Number, a);
    public void OnEvent<A, B>(UIEvent<A, B> key, A a, B b) => ByNumber.OnEvent(key.Number, a, b);
    public void OnEvent<A, B, C>(UIEvent<A, B, C> key, A a, B b, C c) => ByNumber.OnEvent(key.Number, a, b, c);
    public void OnEvent<A, B, C, D>(UIEvent<A, B, C, D> key, A a, B b, C c, D d) => ByNumber.OnEvent(key.Number, a, b, c, d);

    public void AddEvent(UIEvent key, Action handler) => ByNumber.AddEvent(key.Number, handler);
    public void AddEvent<A>(UIEvent<A> key, Action<A> handler) => ByNumber.AddEvent(key.Number, handler);
    public void AddEvent<A, B>(UIEvent<A, B> key, Action<A, B> handler) => ByNumber.AddEvent(key.Number, handler);
    public void AddEvent<A, B, C>(UIEvent<A, B, C> key, Action<A, B, C> handler) => ByNumber.AddEvent(key.Number, handler);

    public void RemoveEvent(UIEvent key, Action handler) => ByNumber.RemoveEvent(key.Number, handler);
    public void RemoveEvent<A>(UIEvent<A> key, Action<A> handler) => ByNumber.RemoveEvent(key.Number, handler);
    public void RemoveEvent<A, B>(UIEvent<A, B> key, Action<A, B> handler) => ByNumber.RemoveEvent(key.Number, handler);
    public void RemoveEvent<A, B, C>(UIEvent<A, B, C> key, Action<A, B, C> handler) => ByNumber.RemoveEvent(key.Number, handler);

    public void RemoveAll() => ByNumber.RemoveAll();
    public void Clear() => RemoveAll();
}
