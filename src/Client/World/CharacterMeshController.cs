namespace Willowgate;

/// <summary>The controller on the root of a character's model. This base class has no attachments and no
/// skins; herbs and chests use it.</summary>
public class CharacterMeshController : MeshControllerBase, IClipEvents
{
    Animator? _animator;
    Action<string>? _listener;

    [Own] public Animator? Animator => _animator.Live() ?? (_animator = Owner.Get<Animator>() ?? Owner.Below<Animator>());

    /// <summary>The names of 2D models contain this.</summary>
    public const string Flat = "2D_Role";

    /// <summary>A sprite for each of eight directions, without attachments.</summary>
    [Own] public bool is_2D_Role => Owner.Name.Contains(Flat, StringComparison.Ordinal);

    // Attachment points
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

    /// <summary>The model is shown in a window, in a pose of its own.</summary>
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

    /// <summary>The listener gets each animation event's text, or its name when it has no text.</summary>
    public void AddEventListener(Action<string> listener) => _listener = listener;

    public virtual void OnClipEvent(string call, string text) => _listener?.Invoke(text.Length > 0 ? text : call);

    // Applies the look of conditions: a material by name, a tint, transparency.
    public virtual void ShowCondition(string material, Vector4? tint, bool isSeeThrough) { }

    /// <summary>Records the current materials as the original ones.</summary>
    public virtual void GetOldMaterail() { }

    /// <summary>Glows and particles of the figure follow the settings.</summary>
    public virtual void ShowEffect() { }

    /// <summary>See-through (kind 1) or outline, until switched off. `again` reapplies it after a change of model.</summary>
    public virtual void SwitchMaterial(bool on, bool again, int kind) { }

    // Attachments. An empty name removes one.
    public virtual void SetWeapon(string name, int strongLevel, int start) { }
    public virtual void ChangeWeaponMesh(string name, int type, int strongLevel, int start) { }

    /// <summary>The weapon's stars have changed.</summary>
    public virtual void ChangeWeaponTexture() { }

    public virtual void SetWing(string name, bool isSeen) { }
    public virtual void SetMount(string name) { }

    [Own] public virtual bool IsMounted => false;

    /// <summary>"idle", "walk" or "run".</summary>
    public virtual void PoseMount(string state) { }

    /// <summary>50 for a walk, 100 for a run, 0 for all other poses.</summary>
    public virtual void PoseWings(float move) { }

    /// <summary>"idle", "walk", "run", "attack_idle", "hit" or "dead".</summary>
    public virtual void UpdatePiFengAnim(string pose) { }

    /// <summary>Switches to the career's animation set.</summary>
    public virtual void SetCareer(int career) { }

    /// <summary>Switches the after-images on or off.</summary>
    public virtual void OpenOrHideGhost(bool on) { }
}
