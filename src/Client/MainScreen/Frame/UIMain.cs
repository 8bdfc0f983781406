namespace Willowgate;

/// The main screen. It outlives heroes and is hidden under every full window, so its parts hold no hero and redraw from the stores when shown.
[Window(Band = WindowBand.Hud, Keep = true)]
public sealed class UIMain : UIPanelBase<MainScreenView, UIDataInfoBase>
{
    ControlKey? Joystick => m_meshController?.m_controlKey;

    /// The offset of the joystick's knob; zero while it is not held.
    public Vector3 GetRemoteSensingKey() => Joystick?.GetRemoteSensingKey ?? default;

    public bool GetIsManual() => Joystick?.GetIsManual ?? false;
    public bool GetIsManualEnd() => Joystick?.GetIsManualEnd ?? true;
}

/// The root of the main screen's template.
public sealed class MainScreenView : UIPanelControl
{
    /// The least room, in interface units, for which the template is laid out. On a smaller screen all of it shrinks.
    const float LeastWidth = 1920, LeastHeight = 1080;

    public ControlKey m_controlKey = null!;
    [Field] SceneObject m_find = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        ListenAlways(UIEventEnum.FindWayShow, SetFindWay);
    }

    protected override void OnFrame()
    {
        if (Ui.Root is { UnitsPerPixel: var units })
            Owner.Scale = new(Math.Min(1, units * Math.Min(Screen.Width / LeastWidth, Screen.Height / LeastHeight)));
    }

    void SetFindWay(bool isShown) => m_find.Active = isShown;
}
