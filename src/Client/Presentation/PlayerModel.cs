namespace Willowgate;

/// <summary>A player's figure in a window, dressed from item ids.</summary>
public class PlayerModel : GameUnitBase<CharacterMeshController, GamePlayerInfo>
{
    public int m_sex = (int)CommonEnum.Sex_Type.Male, m_clothesId, m_weaponId, m_strongLevel, m_wingId, m_wingLevel;

    /// <summary>The model used without a coat; empty for the bare body of that sex.</summary>
    internal string Bare = "";

    /// <summary>Call it before the figure's first frame, in which the model is loaded.</summary>
    public void SetEquipment(int sex, int clothes, int weapon, int strongLevel, int wing, int wingLevel)
    {
        m_sex = sex;
        m_clothesId = clothes;
        m_weaponId = weapon;
        m_strongLevel = strongLevel;
        m_wingId = wing;
        m_wingLevel = wingLevel;
    }

    protected override void OnStart()
    {
        m_info.m_objType = OBJECT_TYPE.NTYPE_PLAYER;
        LoadModel();
    }

    void LoadModel()
    {
        // On anonymous maps windows show the uniform model too.
        string model = IMapRules.Current.Type == Map_Type.AreaFight ? PlayerManager.defalutAreaActicityModleName(m_sex)
            : GameCharacterInfo.ModelOf(m_clothesId, m_sex);
        if (model.Length == 0)
            model = Bare.Length > 0 ? Bare : m_sex switch { 1 => CONST.ZSINIT_MODEL_MEN, 0 => CONST.ZSINIT_MODEL_WOMEN, _ => "" };
        if (!UnitTemplates.IsBeingRead(ResourceType.DownModelRes, model, this, LoadModel))
            InitResource(model, SetClothesOver, ResourceType.DownModelRes, LoadModel, m_sex);
    }

    void SetClothesOver(bool complete)
    {
        if (!complete || m_meshController.Live() is not { } figure)
            return;
        Owner.Name = m_resourceName;
        figure.SetCareer((int)m_info.m_career);
        figure.isuiModle = true;
        SetChildUILayer(Owner);
        if (ChibangDefManager.GetDataByID(m_wingId) is { } wing)
            figure.SetWing(wing.m_meshName, isSeen: true);
        if (GameCharacterInfo.ModelOf(m_weaponId, m_sex) is not { Length: > 0 } weapon || figure.m_weaponBone is not { } hand)
            return;
        var held = new SceneObject(nameof(PlayerWeapon), hand).Add<PlayerWeapon>();
        held.m_strongLevel = m_strongLevel;
        held.Load(weapon);
    }

    // Helpers for models in windows

    public static void SetLayer(SceneObject o, bool withChildren)
    {
        if (withChildren)
            o.SetLayer(LayerDefault.UILayer);
        else
            o.Layer = LayerDefault.UILayer;
    }

    public static void SetChildUILayer(SceneObject o) => SetLayer(o, withChildren: true);

    /// <summary>Particles would be drawn over the window.</summary>
    public static void HideGameObjRenderQueue(SceneObject o)
    {
        List<Particles> all = [];
        o.AllBelow(all);
        foreach (var particles in all)
            particles.Owner.Active = false;
    }
}
