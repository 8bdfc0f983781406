using System.Reflection;

namespace Willowgate.Protocol;

/// <summary>Marks a static method that takes one message: it is called on the main thread with each that arrives. The message's class tells
/// the id; a second handler for the same one is a build error.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MessageHandlerAttribute : Attribute
{
    /// <summary>The method copies what it needs: message, records and lists are emptied after the call. Only for high-frequency messages.
    /// Other handlers may keep their message.</summary>
    public bool Reuse { get; set; }

    /// <summary>A second id with the same message class.</summary>
    public int Also { get; set; }
}

/// <summary>How the messages of one id are parsed and handled.</summary>
public abstract class MessageRoute(int id)
{
    public int Id => id;

    /// <summary>Parses a body.</summary>
    public abstract IMessage Read(ReadOnlySpan<byte> body);

    /// <summary>Calls the handler.</summary>
    public abstract void Handle(IMessage message);

    /// <summary>Called after the handler and all listeners.</summary>
    public abstract void Release(IMessage message);
}

public sealed class MessageRoute<T>(int id, Action<T>? handler, bool reuse = false) : MessageRoute(id) where T : class, IMessage, new()
{
    readonly Func<Action<T>>? _find;

    /// <summary>Handlers are private methods of their feature: each is looked up when its first message arrives.</summary>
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
