namespace Willowgate;

/// <summary>The main screen. It outlives heroes and is hidden under every full window, so its parts hold no hero and
/// redraw from the stores when shown.</summary>
[Window(Band = WindowBand.Hud, Keep = true)]
public sealed class UIMain : UIPanelBase<MainScreenView, UIDataInfoBase>
{
    ControlKey? Joystick => m_meshController?.m_controlKey;

    /// <summary>The offset of the joystick's knob; zero while it is not held.</summary>
    public Vector3 GetRemoteSensingKey() => Joystick?.GetRemoteSensingKey ?? default;

    public bool GetIsManual() => Joystick?.GetIsManual ?? false;
    public bool GetIsManualEnd() => Joystick?.GetIsManualEnd ?? true;
}

/// <summary>The root of the main screen's template.</summary>
public sealed class MainScreenView : UIPanelControl
{
    public ControlKey m_controlKey = null!;
    [Field] SceneObject m_find = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        ListenAlways(UIEventEnum.FindWayShow, SetFindWay);
    }

    protected override void OnFrame()
    {
        Owner.Scale = new(NoticeLanes.Fit);
        if (MainCharacter.instance?.controller is { } hero && Camera.Main is { } camera)
            NoticeLanes.Hero = camera.WorldToScreen(hero.Owner.WorldPosition).AsVector2() / new Vector2(Screen.Width, Screen.Height);
    }

    void SetFindWay(bool isShown) => m_find.Active = isShown;
}
