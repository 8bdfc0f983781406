namespace Willowgate;

/// Stands on the root of a character's figure and knows its parts. This form moves the figure and hangs things on it, without their finer points.
public class CharacterMeshController : MeshControllerBase, IClipEvents
{
    Animator? _animator;
    Action<string>? _heard;
    SceneObject? _weapon, _wing, _mount;

    /// The animator of the figure, if it has one.
    [Own] public Animator? Animator => _animator.Live() ?? (_animator = Owner.Get<Animator>() ?? Owner.Below<Animator>());

    // Where things stand on the figure.
    [Own] public virtual SceneObject? m_hitBone => Owner.Child("hit");
    [Own] public virtual SceneObject? m_weaponBone => Owner.Child("weapon");
    [Own] public virtual SceneObject? m_wingBone => Owner.Child("wing");
    [Own] public virtual SceneObject? mount_obj => Owner.Child("mount");

    public void SetAnimator(string name, bool value) => Animator?.Set(name, value);
    public void SetAnimator(string name, int value) => Animator?.Set(name, value);
    public void SetFloat(string name, float value) => Animator?.Set(name, value);
    public void SetTriggerAnimator(string name) => Animator?.Trigger(name);
    public void SetSpeed(float speed) => Animator?.Speed = speed;
    public void Play(string state, int layer, float at) => Animator?.Play(state, at);

    /// Hears the events of the clips by their texts; some have only a name.
    public void AddEventListener(Action<string> heard) => _heard = heard;

    public virtual void OnClipEvent(string call, string text) => _heard?.Invoke(text.Length > 0 ? text : call);

    /// The figure itself, without the things that hang on it, is drawn.
    public virtual void ShowBody(bool on) => Owner.Active = on;

    // What a condition makes of the skin: another material by its name, a colour over it, see-through.
    public virtual void ShowCondition(string material, Vector4? tint, bool isSeeThrough) { }

    /// The materials as they are now are the figure's own.
    public virtual void GetOldMaterail() { }

    /// Glows and particles of the figure follow the settings.
    public virtual void ShowEffect() { }

    // What is worn. An empty name takes the thing off.
    public virtual void SetWeapon(string name, int strongLevel, int start) => Hang(ref _weapon, m_weaponBone, name);
    public virtual void ChangeWeaponMesh(string name, int type, int strongLevel, int start) => SetWeapon(name, strongLevel, start);
    public virtual void ChangeWeaponTexture() { }

    public virtual void SetWing(string name, bool isSeen)
    {
        Hang(ref _wing, m_wingBone, name);
        _wing?.Active = isSeen;
    }

    public virtual void SetMount(string name) => Hang(ref _mount, mount_obj, name);

    [Own] public virtual bool IsMounted => _mount.Live() is not null;

    /// "idle", "walk" or "run".
    public virtual void PoseMount(string state)
    {
        if (_mount.Live()?.Below<Animator>() is not { } animator)
            return;
        foreach (string name in (ReadOnlySpan<string>)["idle", "walk", "run"])
            animator.Set(name, name == state);
    }

    static void Hang(ref SceneObject? thing, SceneObject? place, string name)
    {
        if (thing.Live()?.Name == name)
            return;
        thing?.DestroyNow();
        thing = name.Length > 0 && place is not null ? Assets.Load<Template>(name)?.Clone(place) : null;
        thing?.Name = name;
        thing?.SetLayer(place!.Layer);
    }

    /// Other calling, other movements.
    public virtual void SetCareer(int career) { }

    /// Earlier poses trail behind the figure.
    public virtual void OpenOrHideGhost(bool on) { }
}
