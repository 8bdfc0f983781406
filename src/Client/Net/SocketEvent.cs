namespace Willowgate;

/// Who listens to the bare bytes of a message: scripts, and features for ids without a handler. Main thread only.
public sealed class SocketEvent
{
    readonly Dictionary<int, Action<byte[]?>[]> _listeners = [];

    public void AddEventListener(int code, Action<byte[]?> listener) =>
        _listeners[code] = [.. _listeners.GetValueOrDefault(code) ?? [], listener];

    /// Removes the listener once, the first of equal ones.
    public void RemoveEventListener(int code, Action<byte[]?> listener)
    {
        var listeners = _listeners.GetValueOrDefault(code) ?? [];
        var at = Array.IndexOf(listeners, listener);
        if (at < 0)
            return;
        if (listeners.Length == 1)
            _listeners.Remove(code);
        else
            _listeners[code] = [.. listeners[..at], .. listeners[(at + 1)..]];
    }

    public bool HasListener(int code) => _listeners.ContainsKey(code);

    /// Calls all who listened when it began, in the order in which they came.
    public void Dispatch(int code, byte[]? body = null)
    {
        foreach (var listener in _listeners.GetValueOrDefault(code) ?? [])
        {
            try
            {
                listener(body);
            }
            catch (Exception e)
            {
                Log.Error($"listener of {(GameCode)code}: {e}");
            }
        }
    }

    public void Dispose() => _listeners.Clear();
}
