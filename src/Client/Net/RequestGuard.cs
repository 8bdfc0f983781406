namespace Willowgate;

/// Keeps a button from sending a costly request twice: it is blocked until the answer comes, or for 5 s without one.
public sealed class RequestGuard
{
    public const double TimeoutSeconds = 5;

    /// An answer can come between the two halves of a double click.
    public const double DoubleClickSeconds = 0.35;

    double _sentAt = double.NegativeInfinity;
    bool _isAnswered;

    public bool IsBlocked => Clock.Real - _sentAt < (_isAnswered ? DoubleClickSeconds : TimeoutSeconds);

    /// True when the request may be sent now.
    public bool TryBegin()
    {
        if (IsBlocked)
            return false;
        _sentAt = Clock.Real;
        _isAnswered = false;
        return true;
    }

    /// The answer or the refusal has come.
    public void End() => _isAnswered = true;
}
