namespace Willowgate;

/// <summary>Calls back at each full hour of the server's clock, once that is known.</summary>
public sealed class WholePointTime : SingleInstance<WholePointTime>
{
    const int Hour = 3600;

    readonly List<Action> _listeners = [];
    long _hour = -1;

    public void Add(Action listener) => _listeners.Add(listener);
    public void Remove(Action listener) => _listeners.Remove(listener);

    /// <summary>Sets the server's local time in seconds; called at each heartbeat.</summary>
    public void SetTime(long seconds)
    {
        long hour = seconds / Hour;
        bool isNext = _hour >= 0 && hour > _hour;
        _hour = hour;
        if (!isNext)
            return;
        foreach (var listener in _listeners.ToArray())
            try
            {
                listener();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
    }
}
