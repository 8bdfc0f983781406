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

/// Shows the ground when the player stands on a map, and hides it with itself.
public sealed class MapShowAndHide : Component
{
    public SceneObject? map;

    protected override void OnCreated()
    {
        map ??= SceneObject.Find("Map");
        ListenAlways(SceneEventManager.instance, SceneEventEnum.ShowMap, Show);
    }

    protected override void OnDisabled() => Turn(false);

    void Show(int _) => Turn(true);

    void Turn(bool on)
    {
        if (map.Live() is { } ground)
            ground.Active = on;
    }
}
