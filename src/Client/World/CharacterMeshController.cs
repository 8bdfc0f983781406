namespace Willowgate;

/// Stands on the root of a character's figure, knows its parts and moves it. This form wears nothing and has one skin, like herbs and chests.
public class CharacterMeshController : MeshControllerBase, IClipEvents
{
    Animator? _animator;
    Action<string>? _heard;

    /// The animator of the figure, if it has one.
    [Own] public Animator? Animator => _animator.Live() ?? (_animator = Owner.Get<Animator>() ?? Owner.Below<Animator>());

    /// What the name of a flat figure contains.
    public const string Flat = "2D_Role";

    /// It is a picture for each of eight directions, and carries nothing.
    [Own] public bool is_2D_Role => Owner.Name.Contains(Flat, StringComparison.Ordinal);

    // Where things stand on the figure.
    [Own] public virtual SceneObject? m_hitBone => Owner.Child("hit");
    [Own] public virtual SceneObject? m_weaponBone => Owner.Child("weapon");
    [Own] public virtual SceneObject? m_wingBone => Owner.Child("wing");
    [Own] public virtual SceneObject? mount_obj => Owner.Child("mount");

    public void SetAnimator(string name, bool value) => Animator?.Set(name, value);
    public void SetAnimator(string name, int value) => Animator?.Set(name, value);
    public void SetFloat(string name, float value) => Animator?.Set(name, value);
    public void SetTriggerAnimator(string name) => Animator?.Trigger(name);
    public virtual void SetSpeed(float speed) => Animator?.Speed = speed;
    public void Play(string state, int layer, float at) => Animator?.Play(state, at);

    /// It stands in a window, where it has a pose of its own.
    [Own]
    public bool isuiModle
    {
        get;
        set
        {
            field = value;
            if (value)
                Poses.Show(this, Pose.Window);
        }
    }

    /// Hears the events of the clips by their texts; some have only a name.
    public void AddEventListener(Action<string> heard) => _heard = heard;

    public virtual void OnClipEvent(string call, string text) => _heard?.Invoke(text.Length > 0 ? text : call);

    // What a condition makes of the skin: another material by its name, a colour over it, see-through.
    public virtual void ShowCondition(string material, Vector4? tint, bool isSeeThrough) { }

    /// The materials as they are now are the figure's own.
    public virtual void GetOldMaterail() { }

    /// Glows and particles of the figure follow the settings.
    public virtual void ShowEffect() { }

    /// Seen through (kind 1) or as an outline, until it is switched off. `again`: the figure wears something new.
    public virtual void SwitchMaterial(bool on, bool again, int kind) { }

    // What is worn. An empty name takes the thing off.
    public virtual void SetWeapon(string name, int strongLevel, int start) { }
    public virtual void ChangeWeaponMesh(string name, int type, int strongLevel, int start) { }

    /// The stars of the weapon are others now.
    public virtual void ChangeWeaponTexture() { }

    public virtual void SetWing(string name, bool isSeen) { }
    public virtual void SetMount(string name) { }

    [Own] public virtual bool IsMounted => false;

    /// "idle", "walk" or "run".
    public virtual void PoseMount(string state) { }

    /// "idle", "walk", "run", "attack_idle", "hit" or "dead"; empty for all other poses.
    public virtual void UpdatePiFengAnim(string pose) { }

    /// Other calling, other movements.
    public virtual void SetCareer(int career) { }

    /// Earlier poses trail behind the figure.
    public virtual void OpenOrHideGhost(bool on) { }
}
