namespace Willowgate;

/// <summary>A character of the world: the hero and all others.</summary>
public abstract partial class CharacterBase : GameUnitBase<CharacterMeshController, GamePlayerInfo>
{
    /// <summary>How much higher a rider's head is.</summary>
    internal const float RiderHeight = 0.42f;

    /// <summary>Models are built with Y up; the world's up axis is the opposite.</summary>
    static readonly Vector3 s_upright = new(180, 180, 0);

    static readonly List<MeshRenderer> s_meshes = [];

    Pose _pose = Pose.Stand;
    Action? _onModelLoaded;
    float _speed = 1;
    bool _hasFlatShadow;

    /// <summary>True for the hero.</summary>
    [Own] public bool mMainCharacter { get; protected set; }

    /// <summary>The overhead sign; null until the model has loaded.</summary>
    [Own] public IHeadDisplay? mBind { get; private set; }

    protected bool IsPlayer => m_info.m_objType == OBJECT_TYPE.NTYPE_PLAYER;

    /// <summary>What the animator shows. Setting a cast or a flinch again restarts it.</summary>
    [Own]
    public Pose Pose
    {
        get => _pose;
        set
        {
            if (_pose != value)
            {
                _pose = value;
                ShowPose();
            }
            else if (value.Kind is PoseKind.Cast or PoseKind.Flinch && m_meshController.Live()?.Animator is { } animator)
                animator.Play(animator.State, 0, 0.08f);
        }
    }

    /// <summary>Applies the pose again, after a change of model or mount.</summary>
    protected void ShowPose()
    {
        if (m_meshController.Live() is { } figure)
            Poses.Show(figure, _pose);
    }

    /// <summary>The animation speed; zero while petrified.</summary>
    public void SetSpeed(float speed)
    {
        _speed = speed;
        m_meshController.Live()?.SetSpeed(mIsParalysis ? 0 : speed);
    }

    // For animations that no pose covers.
    public void SetTriggerAnimator(string name) => m_meshController.Live()?.SetTriggerAnimator(name);
    public void SetAnimator(string name, bool value) => m_meshController.Live()?.SetAnimator(name, value);
    public void SetAnimator(string name, int value) => m_meshController.Live()?.SetAnimator(name, value);
    public void SetFloat(string name, float value) => m_meshController.Live()?.SetFloat(name, value);
    public void Play(string state, int layer, float at) => m_meshController.Live()?.Play(state, layer, at);

    protected override void OnCreated()
    {
        base.OnCreated();
        Owner.Layer = LayerDefault.CharacterLayer;
    }

    public static ResourceType GetResoureceTyByObjType(OBJECT_TYPE kind) => kind switch
    {
        OBJECT_TYPE.NTYPE_PLAYER => ResourceType.DownModelRes,
        OBJECT_TYPE.NTYPE_MONSTER => ResourceType.DownMonsterRes,
        OBJECT_TYPE.NTYPE_NPC => ResourceType.DownNpcRes,
        _ => ResourceType.DownPetRes,
    };

    /// <summary>Loads the model. An empty name means the bare body of that sex, unless `is_sex` is -1.</summary>
    public void SetClothes(string name, Action? hander, int sex, int is_sex)
    {
        if (is_sex != -1 && name.Length == 0)
            name = BareBody(sex);
        _onModelLoaded = hander;
        var (model, kind) = (IsPlayer ? PlayersModel(name) : name, GetResoureceTyByObjType(m_info.m_objType));
        if (!WaitsForModel(kind, model))
            InitResource(model, SetClothesOver, kind, () => SetClothes(name, hander, sex, is_sex), IsPlayer ? m_info.m_sex : 0);
    }

    /// <summary>True when a worker reads the model first, and the unit asks for it again. The hero's is read at once.</summary>
    private protected virtual bool WaitsForModel(ResourceType kind, string model) => false;

    internal static string BareBody(int sex) => sex == 1 ? CONST.ZSINIT_MODEL_MEN : CONST.ZSINIT_MODEL_WOMEN;

    /// <summary>The map may force a uniform model, and the settings a 2D one.</summary>
    string PlayersModel(string own)
    {
        if (IMapRules.Current.Type == Map_Type.AreaFight)
            return PlayerManager.defalutAreaActicityModleName(m_info.m_sex);
        var save = LocallySaveFile.instance;
        return save.MeAllRole2D || (mMainCharacter ? save.Me2D : save.MeOtherRole2D)
            ? $"{BareBody(m_info.m_sex)}_{CharacterMeshController.Flat}"
            : own;
    }

    /// <summary>The model has loaded, or has failed to.</summary>
    public virtual void SetClothesOver(bool complete)
    {
        m_info.m_dir = Owner.Forward;
        if (!complete || resObj is null || m_meshController.Live() is not { } figure)
            return;
        resObj.Angles = s_upright;
        resObj.Scale = new(m_info.m_objType switch
        {
            OBJECT_TYPE.NTYPE_PLAYER => Define._roleScale,
            OBJECT_TYPE.NTYPE_MONSTER => Define._roleScale * m_info.m_scale,
            OBJECT_TYPE.NTYPE_PET or OBJECT_TYPE.ACCOMPANY => Define._petScale,
            _ => Define._npcScale,
        });
        resObj.SetLayer(Owner.Layer);
        figure.GetOldMaterail();
        figure.AddEventListener(OnEvent);
        figure.SetCareer((int)m_info.m_career);
        MakeHead();
        if (IsPlayer)
            ChangeWeaponMesh();
        CreateWing();
        CreateMount();
        SetSpeed(_speed);
        ApplyConditionLook();
        ShowPose();
        if (IsPlayer || this is MonsterBase || figure.is_2D_Role)
            SetShadowShow(IsPlayer && !mMainCharacter && Helpers.instance.CannotShowPlayerShadowMap);
        _onModelLoaded?.Invoke();
        figure.ShowEffect();
    }

    /// <summary>Loads the weapon that the record names.</summary>
    public void ChangeWeaponMesh()
    {
        if (m_meshController.Live() is not { } figure)
            return;
        // Type 1 also notifies the windows that show the hero.
        int type = mMainCharacter ? 1 : 2;
        if (IMapRules.Current.Type == Map_Type.AreaFight)
            figure.ChangeWeaponMesh(PlayerManager.defalutAreaFightWeaponName, type, 0, 0);
        else
            figure.ChangeWeaponMesh(Weapon, type, m_info.m_weaponStrong, m_info.m_weaponStart);
    }

    string Weapon =>
        ItemDefManager.GetDataByID(m_info.m_fashionWeaponId > 0 ? m_info.m_fashionWeaponId : m_info.m_weaponConfigID)?.m_equipMesh ?? "";

    /// <summary>An animation event of the model.</summary>
    public virtual void OnEvent(string text) { }

    /// <summary>The player has tapped the unit.</summary>
    public virtual void OnClick() { }

    protected void MakeHead()
    {
        RemoveHead();
        mBind = IHeadDisplay.Make(this);
        mBind.SetShadow(_hasFlatShadow);
    }

    protected void RemoveHead()
    {
        mBind?.Remove();
        mBind = null;
    }

    /// <summary>True: a flat shadow on the ground. False: real shadows, except for 2D figures.</summary>
    public void SetShadowShow(bool flat)
    {
        flat |= m_meshController.Live() is { is_2D_Role: true };
        _hasFlatShadow = flat;
        UpdateRealShadows();
        mBind?.SetShadow(flat);
    }

    void UpdateRealShadows()
    {
        s_meshes.Clear();
        Owner.AllBelow(s_meshes);
        foreach (var mesh in s_meshes)
            mesh.CastShadow = !_hasFlatShadow;
    }

    /// <summary>A weapon, wings or a mount has loaded; it casts a shadow if the figure does.</summary>
    internal void OnAttachmentLoaded() => UpdateRealShadows();

    // Wings and mount

    /// <summary>Whether wings may be shown, or mounts ridden, on this map.</summary>
    public static bool IsCanUseWing(int type) => type != (int)Chibang_Type.Wings
        ? !Helpers.instance.CannotUseMountByMap
        : IMapRules.Current.Type is not (Map_Type.FamTreasure or Map_Type.AreaFight or Map_Type.NightFight or Map_Type.RewardMap
        or Map_Type.KFBoss or Map_Type.TaoTuoShilian or Map_Type.WorldBoss);

    /// <summary>Loads the wings that the record names.</summary>
    public void CreateWing()
    {
        bool isAllowed = m_info.m_wingValue != 0 && IsCanUseWing((int)Chibang_Type.Wings);
        string model = isAllowed && ChibangDefManager.GetDataByID(m_info.m_wingValue) is { } row ? row.m_meshName : "";
        m_meshController.Live()?.SetWing(model, mMainCharacter || !LocallySaveFile.instance.IsHidePlayerWing);
    }

    /// <summary>Loads the mount that the record names. An unknown id changes nothing.</summary>
    public void CreateMount()
    {
        if (m_info.m_mountConfigID == 0 || !IsCanUseWing((int)Chibang_Type.Mount))
            UnderTheMount();
        else if (ChibangDefManager.GetDataByID(m_info.m_mountConfigID) is { } row)
        {
            m_meshController.Live()?.SetMount(row.m_meshName);
            OnTheMount();
        }
    }

    public void OnTheMount()
    {
        if (!IsPlayer)
            return;
        ShowPose();
        if (m_setOver)
            SetUpCollider();
        mBind?.Refresh();
    }

    public void UnderTheMount()
    {
        m_info.m_mountConfigID = 0;
        if (!IsMount())
            return;
        m_meshController!.SetMount("");
        ShowPose();
        SetUpCollider();
        mBind?.Refresh();
    }

    /// <summary>The collider for taps and triggers.</summary>
    private protected virtual void SetUpCollider() { }

    public bool IsMount() => m_meshController.Live() is { IsMounted: true };

    // Server events. The caster's id is 0 when there is none.
    public abstract void OnHit(long caster);
    public abstract void OnDead(long caster);
    public abstract void OnAnimationDead(long caster);
    public abstract void ResetAlive();
    public abstract void OnPushMove(long caster, Vector3 cell, int skill, Vector3 casterCell);
    public abstract void OnSkillMove(Vector3 cell, int skill);
    public abstract void Teleport(Vector3 cell);

    /// <summary>The health of one who is revived may come later. Without any he would fall again at the next report.</summary>
    private protected void RestoreHealth()
    {
        if (m_info.m_HP < 1)
            m_info.m_HP = Math.Max(m_info.m_maxHP, 1);
    }

    public virtual void OtherEffect(role_effect_info effect, long caster, int skill) =>
        mBind?.ShowHitNum((Effect_Type)effect.effect_type, effect.data);
    public void OnShowDamage(int damage, bool isHero) => mBind?.ShowHitNum(damage, isHero);

    /// <summary>Plays a skill's hit effect and sound.</summary>
    public void OnShowHitEffect(SkillDef row)
    {
        if (row.m_recipientRes.Length == 0 || !IsShown || m_meshController.Live() is not { } figure)
            return;
        IUnitEffects.Current.PlaySound(SkillDefManager.AttackEffectAudioEed(row.m_id), Owner);
        var place = figure.m_hitBone ?? Owner;
        if (row.m_recipientResLock == 1)
            IUnitEffects.Current.On(place, row.m_recipientRes, EffectPlace.Plain, once: true);
        else
            IUnitEffects.Current.At(place.WorldPosition, row.m_recipientRes);
    }

    /// <summary>False when a setting or the visibility cap hides the unit.</summary>
    internal virtual bool IsShown => true;

    /// <summary>Plays the blood effect at the hit bone.</summary>
    public void PlayHurt()
    {
        if (IsShown && m_meshController.Live()?.m_hitBone is { } place)
            IUnitEffects.Current.At(place.WorldPosition, "hurt_blood2");
    }
}
