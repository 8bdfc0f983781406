namespace Willowgate;

/// <summary>The controller on an attachment's model.</summary>
public sealed class AttachmentModel : MeshControllerBase;

/// <summary>A weapon, wings or a mount: a model of its own on a joint of a figure.</summary>
public abstract class Attachment : GameUnitBase<AttachmentModel, GameUnitBaseInfo>
{
    /// <summary>The model has loaded; called again when it replaces a placeholder.</summary>
    public Action? downOver;

    private protected abstract ResourceType Kind { get; }

    /// <summary>Loads that model unless it is the current one.</summary>
    internal void Load(string name)
    {
        if (m_resourceName != name)
            Fetch(name);
    }

    private protected void Fetch(string name)
    {
        if (name.Length == 0)
            return;
        m_resourceName = name;
        if (!UnitTemplates.IsBeingRead(Kind, name, this, Retry))
            InitResource(name, OnLoaded, Kind, Retry);

        // Another model may have been asked for meanwhile.
        void Retry()
        {
            if (m_resourceName == name)
                Fetch(name);
        }
    }

    void OnLoaded(bool complete)
    {
        if (!complete || resObj is not { } model)
            return;
        model.SetLayer(Owner.Layer);
        Show();
        downOver?.Invoke();
    }

    /// <summary>Applies the attachment's values to its loaded model.</summary>
    internal virtual void Show() { }
}

/// <summary>Wings; visible when both the global setting and that for their owner allow it.</summary>
public sealed class Wing : Attachment
{
    bool _isAllowed = true;

    private protected override ResourceType Kind => ResourceType.DownWingRes;

    protected override void OnCreated()
    {
        base.OnCreated();
        ListenAlways(GEM.instance, GameEventEnum.See_Wings, SetSee);
    }

    protected override void OnDestroyed() => base.OnDestroyed();

    internal void Allow(bool on)
    {
        _isAllowed = on;
        Show();
    }

    internal override void Show() => SetSee(LocallySaveFile.instance.SeeWings);

    public void SetSee(bool on) => resObj?.Active = on && _isAllowed;

    /// <summary>Wings keep their materials, but those that are drawn after a see-through owner do not show on his face.</summary>
    internal void DrawAfterOwner(bool on)
    {
        const int AfterTransparent = 3001;
        var meshes = new List<MeshRenderer>();
        Owner.AllBelow(meshes);
        foreach (var mesh in meshes)
        {
            // Drops the copies with the other order.
            mesh.Shared = mesh.Shared;
            if (on)
                mesh.Own.ForEach(static material => material.Queue = AfterTransparent);
        }
    }

    Animator? Animator => resObj?.Get<Animator>();

    public void SetAnimator(string name, bool value) => Animator?.Set(name, value);
    public void SetAnimator(string name, int value) => Animator?.Set(name, value);
    public void SetMoveAnimator(string name, float value) => Animator?.Set(name, value);
    public void SetTriggerAnimator(string name) => Animator?.Trigger(name);
}

/// <summary>A rider's mount.</summary>
public sealed class Mount : Attachment
{
    private protected override ResourceType Kind => ResourceType.DownMountRes;

    /// <summary>Loads the model named by `m_resourceName`.</summary>
    public void CreateMouse() => Fetch(m_resourceName);

    internal override void Show() => resObj?.GetOrAdd<MountAnim>();
}

/// <summary>Moves a mount with the pose of its rider.</summary>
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

    public void MountShow(bool show) => Owner.Scale = show ? Vector3.One : Vector3.Zero;
}
