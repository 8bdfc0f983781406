namespace Willowgate;

/// <summary>An event bus with numeric keys, whose listeners take one argument and are called in the order of
/// registration. Main thread only.</summary>
public abstract class OrderedEvent<T> : IEventBus<int> where T : class
{
    // An array is replaced, never changed: a dispatch in progress keeps iterating over the old one.
    readonly Dictionary<int, Action<T?>[]> _listeners = [];

    public void AddEventListener(int code, Action<T?> listener) =>
        _listeners[code] = [.. _listeners.GetValueOrDefault(code) ?? [], listener];

    /// <summary>Removes the listener once, the first of equal ones.</summary>
    public void RemoveEventListener(int code, Action<T?> listener)
    {
        var listeners = _listeners.GetValueOrDefault(code) ?? [];
        int at = Array.IndexOf(listeners, listener);
        if (at < 0)
            return;
        if (listeners.Length == 1)
            _listeners.Remove(code);
        else
            _listeners[code] = [.. listeners[..at], .. listeners[(at + 1)..]];
    }

    /// <summary>Whether a listener that was removed during a dispatch is left out of it.</summary>
    protected virtual bool SkipsRemoved => false;

    /// <summary>The handler takes a `T`, or nothing.</summary>
    public Action Subscribe(int code, Delegate handler)
    {
        var listener = handler is Action plain ? _ => plain() : (Action<T?>)handler;
        AddEventListener(code, listener);
        return () => RemoveEventListener(code, listener);
    }

    public bool HasListener(int code) => _listeners.ContainsKey(code);

    public void Dispatch(int code, T? data = null)
    {
        foreach (var listener in _listeners.GetValueOrDefault(code) ?? [])
            try
            {
                if (!SkipsRemoved || Array.IndexOf(_listeners.GetValueOrDefault(code) ?? [], listener) >= 0)
                    listener(data);
            }
            catch (Exception e)
            {
                Log.Error($"{GetType().Name} {code}: {e}");
            }
    }

    public void Dispose() => _listeners.Clear();
}

/// <summary>Listeners to the raw bytes of a message: scripts, and features for ids without a handler.</summary>
public sealed class SocketEvent : OrderedEvent<byte[]>;

[Scripted]
public sealed class CommonEvent : OrderedEvent<object>
{
    protected override bool SkipsRemoved => true;
}

public enum CommonEventEnum
{
    ReadySkillLockRelease, CloseSkillLockRelease, OpenOrCloseWeaponsEffects, OpensOrCloseRoleEffect, OpenAutoFight, OpenTaskAutoFight,
    NetReceivedMessage,
}
