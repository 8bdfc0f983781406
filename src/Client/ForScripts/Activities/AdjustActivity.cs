namespace Willowgate;

/// <summary>Shows and hides a part of a panel.</summary>
public sealed class AdjustActivity : Component
{
    Action<SceneObject?>? m_event;

    public void Open(SceneObject go, Action<SceneObject?>? e)
    {
        m_event = e;
        go.Active = true;
    }

    public void Close(SceneObject go) => go.Active = false;
    public void CloseOnClick() => m_event?.Invoke(null);
}
