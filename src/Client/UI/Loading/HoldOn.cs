namespace Willowgate;

/// <summary>Blocks all input while a reply is awaited, and shows a spinner after a delay.</summary>
public sealed class HoldOn : UIPanelControl
{
    const double SpinnerDelaySeconds = 0.3, TimeoutSeconds = 30;

    public SceneObject m_tf = null!, m_label = null!;

    double _since;

    /// <summary>The wait timed out. A listener must close the overlay; without one it closes itself.</summary>
    public static event Action? TimedOut;

    public override void Show() => Reset();

    /// <summary>Restarts the wait.</summary>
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

/// <summary>The wait overlay. Opening it again restarts the wait.</summary>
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
