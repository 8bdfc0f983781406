namespace Willowgate;

/// Raises an event of the scene when a button or a clip says so.
public sealed class SceneEventSender : Component
{
    public SceneEventEnum m_enum;

    public void Send() => SceneEventManager.instance.OnEvent(m_enum);
}

/// Starts its animator at an event of the scene; the choice of roles may hold it.
public sealed class SceneEventReceiver : Component
{
    public SceneEventEnum m_enum;
    public Animator? m_animator;

    protected override void OnStart()
    {
        SceneEventManager.instance.AddEvent(m_enum, OnEvent);
        UIEventManager.instance.AddEvent<bool>(UIEventEnum.RoleAnimatorOn, AnimatorEnabled);
    }

    protected override void OnDestroyed()
    {
        SceneEventManager.instance.RemoveEvent(m_enum, OnEvent);
        UIEventManager.instance.RemoveEvent<bool>(UIEventEnum.RoleAnimatorOn, AnimatorEnabled);
    }

    void OnEvent() => AnimatorEnabled(true);

    void AnimatorEnabled(bool on)
    {
        if (m_animator is not null)
            m_animator.Enabled = on;
    }
}
