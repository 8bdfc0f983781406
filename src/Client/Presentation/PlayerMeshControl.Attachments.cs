namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The hero's weapon or its look has changed.</summary>
    public static readonly UIEvent HeroWeaponChanged = new(60005);
}

/// <summary>Weapon, wings, mount and cloak.</summary>
public sealed partial class PlayerMeshControl
{
    Weapon? _weapon;
    Wing? _wing;
    Mount? _mount;

    // Kept for models that arrive later.
    float _wingSpeed = 1, _wingMove;
    string _mountPose = "idle";

    public override void SetWeapon(string name, int strongLevel, int start)
    {
        if (IMapRules.Current.Type == Map_Type.AreaFight)
            name = PlayerManager.defalutAreaFightWeaponName;
        // The precious material is applied at load, so a change of it reloads the weapon.
        if (_weapon.Live() is { } old && old.IsPrecious != Weapon.IsPreciousWith(start))
            old.Owner.DestroyNow();
        if (Attach(ref _weapon, m_weaponBone, name) is not { } weapon)
            return;
        (weapon.m_level, weapon.m_start) = (strongLevel, start);
        weapon.Load(name);
        weapon.ShowGlow(HasGlow);
    }

    public override void ChangeWeaponMesh(string name, int type, int strongLevel, int start)
    {
        SetWeapon(name, strongLevel, start);
        if (type == 1)
            UIEventManager.instance.OnEvent(UIEventEnum.HeroWeaponChanged);
    }

    public override void ChangeWeaponTexture()
    {
        if (_weapon.Live() is { } weapon && Owner.Parent?.Get<CharacterBase>() is { } unit)
            SetWeapon(weapon.m_resourceName, unit.m_info.m_weaponStrong, unit.m_info.m_weaponStart);
    }

    public override void SetWing(string name, bool isSeen)
    {
        if (Attach(ref _wing, m_wingBone, name) is not { } wing)
            return;
        wing.Load(name);
        wing.Allow(isSeen);
    }

    /// <summary>Wings ignore their owner's animation speed, but freeze with their owner.</summary>
    public override void SetSpeed(float speed)
    {
        base.SetSpeed(speed);
        SetWingSpeed(speed == 0 ? 0 : 1);
    }

    void SetWingSpeed(float speed)
    {
        _wingSpeed = speed;
        _wing.Live()?.resObj?.Get<Animator>()?.Speed = speed;
    }

    public override void SetMount(string name) => Attach(ref _mount, mount_obj, name)?.Load(name);

    [Own] public override bool IsMounted => _mount.Live() is not null;

    public bool IsRidingState() => IsMounted;

    public override void PoseMount(string state)
    {
        _mountPose = state;
        _mount.Live()?.resObj?.Get<MountAnim>()?.AnimPlay(state);
    }

    public override void PoseWings(float move)
    {
        _wingMove = move;
        _wing.Live()?.SetMoveAnimator("move", move);
        _wing.Live()?.SetAnimator("idle", move == 0);
    }

    /// <summary>An animated cloak has one child per pose.</summary>
    public override void UpdatePiFengAnim(string pose)
    {
        if (Owner.Child("cloak") is not { } cloak)
            return;
        for (int i = 0; i < cloak.ChildCount; i++)
        {
            var child = cloak.Child(i);
            child.Active = child.Name == pose;
            if (child.Active)
                child.Below<ClipPlayer>()?.Play();
        }
    }

    /// <summary>Returns the attachment of that name, replacing another one; null for an empty name. The caller loads its model.</summary>
    T? Attach<T>(ref T? attachment, SceneObject? joint, string name) where T : Attachment, new()
    {
        if (attachment.Live() is { } present && present.m_resourceName == name)
            return present;
        attachment.Live()?.Owner.DestroyNow();
        attachment = null;
        if (name.Length == 0 || joint is null)
            return null;
        attachment = new SceneObject(typeof(T).Name, joint).Add<T>();
        attachment.downOver = OnAttachmentLoaded;
        return attachment;
    }

    /// <summary>The model may arrive some frames after it was asked for, so it takes over what the figure was told meanwhile.</summary>
    void OnAttachmentLoaded()
    {
        GetOldMaterail();
        ShowEffect();
        SetWingSpeed(_wingSpeed);
        PoseWings(_wingMove);
        PoseMount(_mountPose);
        Owner.Parent?.Get<CharacterBase>()?.OnAttachmentLoaded();
    }

    /// <summary>Each career has its own animation set.</summary>
    public override void SetCareer(int career)
    {
        if (career > 0)
            Owner.GetOrAdd<OccupationAnim>().SetAnim(career);
    }
}
