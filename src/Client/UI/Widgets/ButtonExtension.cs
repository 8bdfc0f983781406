namespace Willowgate;

/// A button that tells one click from two.
public sealed class ButtonExtension : Button
{
    public float doubleClickIntervalTime = 0.5f;

    int _clicks;

    public Signal onOneClick { get; } = new();
    public Signal onDoubleClick { get; } = new();

    /// The answer comes when the time for a second click is over.
    public override void OnClick()
    {
        if (_clicks++ == 0)
            After(doubleClickIntervalTime, RaiseClick, real: true);
    }

    void RaiseClick()
    {
        (_clicks > 1 ? onDoubleClick : onOneClick).Raise(Owner);
        _clicks = 0;
    }
}
