namespace Willowgate;

/// A button that distinguishes single from double clicks.
public sealed class ButtonExtension : Button
{
    public float doubleClickIntervalTime = 0.5f;

    int _clicks;

    public Signal onOneClick { get; } = new();
    public Signal onDoubleClick { get; } = new();

    /// The click is reported when the double-click interval is over.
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
