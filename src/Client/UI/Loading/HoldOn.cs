namespace Willowgate;

/// Blocks all input while a reply is awaited, and shows a spinner after a delay.
public sealed class HoldOn : UIPanelControl
{
    const double SpinnerDelaySeconds = 0.3, TimeoutSeconds = 30;

    public SceneObject m_tf = null!, m_label = null!;

    double _since;

    /// The wait timed out. A listener must close the overlay; without one it closes itself.
    public static event Action? TimedOut;

    public override void Show() => Reset();

    /// Restarts the wait.
    public void Reset()
    {
        _since = Clock.Real;
        ShowSpinner(false);
    }

    protected override void OnFrame()
    {
        double waited = Clock.Real - _since;
        if (waited > TimeoutSeconds)
            GiveUp();
        else if (!m_tf.Active && waited > SpinnerDelaySeconds && IsConnect.NetAvailable
            && !NetworkCheck.instance.ReconnectAndWaitForTheServerResponse)
            ShowSpinner(true);
    }

    void ShowSpinner(bool on)
    {
        m_tf.Active = on;
        m_label.Active = on;
    }

    void GiveUp()
    {
        _since = Clock.Real;
        if (TimedOut is { } others)
        {
            others();
            return;
        }
        Log.Warn($"No answer within {TimeoutSeconds} s: the wait overlay closes itself.");
        UIManager.instance.CloseUI<UIHoldOn>();
    }
}

/// The wait overlay. Opening it again restarts the wait.
[Window(Template = "HoldOn", Band = WindowBand.Wait, Keep = true)]
public sealed class UIHoldOn : UIPanelBase<HoldOn, UIDataInfoBase>
{
    public const string Name = "HoldOn";

    public override void Show()
    {
        base.Show();
        MeshController?.Reset();
    }
}
