namespace Willowgate;

/// Raises a scene event; called by a button or a clip.
public sealed class SceneEventSender : Component
{
    public SceneEventEnum m_enum;

    public void Send() => SceneEventManager.instance.OnEvent(m_enum);
}

/// Starts its animator on a scene event. The role list can pause it.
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

/// Shows the ground when the player is on a map, and hides it when this object is hidden.
public sealed class MapShowAndHide : Component
{
    public SceneObject? map;

    protected override void OnCreated()
    {
        map ??= SceneObject.Find("Map");
        ListenAlways(SceneEventManager.instance, SceneEventEnum.ShowMap, Show);
    }

    protected override void OnDisabled() => SetShown(false);

    void Show(int _) => SetShown(true);

    void SetShown(bool on)
    {
        if (map.Live() is { } ground)
            ground.Active = on;
    }
}
