namespace Willowgate;

/// A character of the world: the hero and all others.
public abstract partial class CharacterBase : GameUnitBase<CharacterMeshController, GamePlayerInfo>
{
    Pose _pose = Pose.Stand;

    /// The hero's own.
    [Own] public bool mMainCharacter { get; protected set; }

    /// What stands over the head; null until the figure has come.
    [Own] public IHeadDisplay? mBind { get; private set; }

    /// How the figure holds itself. The only writer of its animator's values.
    [Own]
    public Pose Pose
    {
        get => _pose;
        set
        {
            if (_pose == value)
                return;
            _pose = value;
            ShowPose();
        }
    }

    /// The figure takes its pose anew: it is another one, or sits on a mount now.
    protected void ShowPose()
    {
        if (m_meshController.Live() is { } figure)
            Poses.Show(figure, _pose);
    }

    /// Puts the figure on. Without a name it is the bare body of that sex, unless `is_sex` is -1.
    public void SetClothes(string name, Action? hander, int sex, int is_sex) { }

    /// The figure is there, or there is none.
    public virtual void SetClothesOver(bool complete) { }

    /// An event of the figure's clips.
    public virtual void OnEvent(string text) { }

    /// Somebody has tapped it.
    public virtual void OnClick() { }

    // Wings and mount follow the record.
    public void CreateWing() { }
    public void CreateMount() { }
    public void OnTheMount() { }
    public void UnderTheMount() { }
    public bool IsMount() => m_meshController.Live() is { IsMounted: true };

    // What the server says of it. The caster's id is 0 when nobody is to blame.
    public abstract void OnHit(long caster);
    public abstract void OnDead(long caster);
    public abstract void OnAnimationDead(long caster);
    public abstract void ResetAlive();
    public abstract void OnPushMove(long caster, Vector3 cell, int skill, Vector3 casterCell);
    public abstract void OnSkillMove(Vector3 cell, int skill);
    public abstract void OnShowHitEffect(SkillDef row);
    public abstract void Teleport(Vector3 cell);

    public virtual void OtherEffect(role_effect_info effect, long caster, int skill) => mBind?.ShowHitNum(effect.effect_type, effect.data);
    public void OnShowDamage(int damage, bool isHero) => mBind?.ShowHitNum(0, damage);
    public void PlayHurt() { }

    /// All conditions at once, as bits of `GameDefaultSet`.
    public virtual void SwitchState(long mask) => m_info.m_state = mask;

    /// One property by its code.
    public void ChangeStates(int code, long value, bool isHero) { }
}
