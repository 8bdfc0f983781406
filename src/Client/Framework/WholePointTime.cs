namespace Willowgate;

/// Calls back at each full hour of the server's clock, once that is known.
public sealed class WholePointTime : SingleInstance<WholePointTime>
{
    const int Hour = 3600;

    readonly List<Action> _listeners = [];
    long _hour = -1;

    public void Add(Action listener) => _listeners.Add(listener);
    public void Remove(Action listener) => _listeners.Remove(listener);

    /// The server's time, in seconds of the place where it stands: told again and again.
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
