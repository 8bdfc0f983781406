namespace Willowgate;

/// <summary>A login window that raises a broadcast when it is shown and when it is hidden.</summary>
public abstract class LoginPanel<T>(LoginBroadcast shown, LoginBroadcast? hidden = null) : UIPanelBase<T, UIDataInfoBase>
    where T : UIPanelControl, new()
{
    public override void MeshSetOver()
    {
        base.MeshSetOver();
        UILoginBroadcastEvent.instance.OnEvent(shown);
    }

    public override void Show()
    {
        base.Show();
        if (m_setOver)
            UILoginBroadcastEvent.instance.OnEvent(shown);
    }

    public override void Hide()
    {
        base.Hide();
        if (hidden is { } goes)
            UILoginBroadcastEvent.instance.OnEvent(goes);
    }
}
