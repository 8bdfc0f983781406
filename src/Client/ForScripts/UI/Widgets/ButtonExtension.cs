namespace Willowgate;

/// <summary>A button that distinguishes single from double clicks.</summary>
public sealed class ButtonExtension : Button
{
    public float doubleClickIntervalTime = 0.5f;

    int _clicks;

    public Signal onOneClick { get; } = new();
    public Signal onDoubleClick { get; } = new();

    /// <summary>The click is reported when the double-click interval is over.</summary>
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
