using System.Reflection;

namespace Willowgate.Protocol;

/// Marks a static method that takes one message: it is called on the main thread with each that arrives.
/// The message's class tells the id; a second handler for the same one is a build error.
[AttributeUsage(AttributeTargets.Method)]
public sealed class MessageHandlerAttribute : Attribute
{
    /// The method copies what it needs: message, records and lists are emptied after the call. Only for high-frequency messages.
    /// Other handlers may keep their message.
    public bool Reuse { get; set; }

    /// A second id with the same message class.
    public int Also { get; set; }
}

/// How the messages of one id are parsed and handled.
public abstract class MessageRoute(int id)
{
    public int Id => id;

    /// Parses a body.
    public abstract IMessage Read(ReadOnlySpan<byte> body);

    /// Calls the handler.
    public abstract void Handle(IMessage message);

    /// Called after the handler and all listeners.
    public abstract void Release(IMessage message);
}

public sealed class MessageRoute<T>(int id, Action<T>? handler, bool reuse = false) : MessageRoute(id) where T : class, IMessage, new()
{
    readonly Func<Action<T>>? _find;

    /// Handlers are private methods of their feature: each is looked up when its first message arrives.
    public MessageRoute(int id, Type owner, string method, bool reuse) : this(id, null, reuse) =>
        _find = () => owner.GetMethod(method, BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic, [typeof(T)])!
            .CreateDelegate<Action<T>>();

    public override IMessage Read(ReadOnlySpan<byte> body)
    {
        var message = (reuse ? Pool<T>.Take() : null) ?? new T();
        message.ReadFrom(body);
        if (reuse)
            PooledMessages.Count(1);
        return message;
    }

    public override void Handle(IMessage message) => (handler ??= _find!())((T)message);

    public override void Release(IMessage message)
    {
        if (!reuse)
            return;
        Pool<T>.Give((T)message);
        PooledMessages.Count(-1);
    }
}
