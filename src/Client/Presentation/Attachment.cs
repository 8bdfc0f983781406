namespace Willowgate;

/// Stands on the model of something that is worn.
public sealed class AttachmentModel : MeshControllerBase;

/// What hangs on a joint of a figure and brings a model of its own.
public abstract class Attachment : GameUnitBase<AttachmentModel, GameUnitBaseInfo>
{
    /// Its model has come, perhaps a second time: a plain one may have stood in for it.
    public Action? downOver;

    private protected abstract ResourceType Kind { get; }

    /// Brings the model of that name, unless it has it.
    internal void Load(string name)
    {
        if (m_resourceName != name)
            Fetch(name);
    }

    private protected void Fetch(string name) => InitResource(name, OnLoaded, Kind, () => Fetch(name));

    void OnLoaded(bool complete)
    {
        if (!complete || resObj is not { } model)
            return;
        model.SetLayer(Owner.Layer);
        Show();
        downOver?.Invoke();
    }

    /// The model follows all that is known of the thing.
    internal virtual void Show() { }
}

/// A pair of wings. They are seen if the player wants to see any, and those of this figure.
public sealed class Wing : Attachment
{
    bool _isAllowed = true;

    private protected override ResourceType Kind => ResourceType.DownWingRes;

    protected override void OnCreated()
    {
        base.OnCreated();
        GEM.instance.AddEvent<bool>(GameEventEnum.See_Wings, SetSee);
    }

    protected override void OnDestroyed()
    {
        GEM.instance.RemoveEvent<bool>(GameEventEnum.See_Wings, SetSee);
        base.OnDestroyed();
    }

    internal void Allow(bool on)
    {
        _isAllowed = on;
        Show();
    }

    internal override void Show() => SetSee(LocallySaveFile.instance.SeeWings);

    public void SetSee(bool on) => resObj?.Active = on && _isAllowed;
}

/// Whom a rider sits on.
public sealed class Mount : Attachment
{
    private protected override ResourceType Kind => ResourceType.DownMountRes;

    /// Brings the model that its name says.
    public void CreateMouse() => Fetch(m_resourceName);

    internal override void Show() => resObj?.GetOrAdd<MountAnim>();
}

/// Moves a mount with the pose of its rider.
public sealed class MountAnim : Component
{
    static readonly string[] s_states = ["idle", "walk", "run"];

    public void AnimPlay(string pose)
    {
        if (Owner.Below<Animator>() is not { } animator)
            return;
        foreach (string state in s_states)
            animator.Set(state, state == pose);
    }
}
