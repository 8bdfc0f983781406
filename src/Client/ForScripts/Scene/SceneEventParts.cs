namespace Willowgate;

/// <summary>Raises a scene event; called by a button or a clip.</summary>
public sealed class SceneEventSender : Component
{
    public SceneEventEnum m_enum;

    public void Send() => SceneEventManager.instance.OnEvent(m_enum);
}

/// <summary>Starts its animator on a scene event. The role list can pause it.</summary>
public sealed class SceneEventReceiver : Component
{
    public SceneEventEnum m_enum;
    public Animator? m_animator;

    protected override void OnStart()
    {
        ListenAlways(SceneEventManager.instance, m_enum, OnEvent);
        ListenAlways(UIEventEnum.RoleAnimatorOn, AnimatorEnabled);
    }

    void OnEvent() => AnimatorEnabled(true);

    void AnimatorEnabled(bool on)
    {
        if (m_animator is not null)
            m_animator.Enabled = on;
    }
}
