namespace Willowgate;

/// <summary>The keys of `UIEventManager`. Each folder declares its own in a partial file; one number has one name.</summary>
public static partial class UIEventEnum;

/// <summary>A key of `UIEventManager`. Scripts know it by its number. Components and stores `Listen` to it; `Subscribe` is for
/// handlers that stay for the whole run.</summary>
public abstract class UIEventKey(int number)
{
    public int Number => number;

    public override string ToString() => $"UI event {number}";

    private protected Action Add(Delegate handler) => UIEventManager.instance.ByNumber.Subscribe(number, handler);
}

public sealed class UIEvent(int number) : UIEventKey(number), IEvent
{
    /// <summary>For attributes, which can hold only the key's name.</summary>
    public static UIEvent Named(string name) =>
        typeof(UIEventEnum).GetField(name)?.GetValue(null) as UIEvent
            ?? throw new ArgumentException($"UIEventEnum.{name} is no event without values.");

    public Action Subscribe(Action handler) => Add(handler);
}

public sealed class UIEvent<A>(int number) : UIEventKey(number), IEvent<Action<A>>
{
    public Action Subscribe(Action<A> handler) => Add(handler);
    public Action Subscribe(Action handler) => Subscribe(_ => handler());
}

public sealed class UIEvent<A, B>(int number) : UIEventKey(number), IEvent<Action<A, B>>
{
    public Action Subscribe(Action<A, B> handler) => Add(handler);
    public Action Subscribe(Action handler) => Subscribe((_, _) => handler());
}

public sealed class UIEvent<A, B, C>(int number) : UIEventKey(number), IEvent<Action<A, B, C>>
{
    public Action Subscribe(Action<A, B, C> handler) => Add(handler);
    public Action Subscribe(Action handler) => Subscribe((_, _, _) => handler());
}

public sealed class UIEvent<A, B, C, D>(int number) : UIEventKey(number), IEvent<Action<A, B, C, D>>
{
    public Action Subscribe(Action<A, B, C, D> handler) => Add(handler);
    public Action Subscribe(Action handler) => Subscribe((_, _, _, _) => handler());
}
