namespace Willowgate;

/// <summary>The other players in sight.</summary>
public sealed partial class PlayerManager : UnitRegistry<PlayerBase>
{
    public const string defalutAreaFightWeaponName = "fx_wuqi_11";

    public static PlayerManager instance => SingleInstance<PlayerManager>.instance;

    public IReadOnlyDictionary<long, PlayerBase> players => Units;

    /// <summary>Lets a feature, such as the arena, add to a new player.</summary>
    public event Action<PlayerBase>? Created;

    public PlayerManager()
    {
        SceneEventManager.instance.AddEvent(SceneEventEnum.ShowPlayerTypeChange, ShowPlayerTypeChange);
        LocallySaveFile.Changed += OnSetting;
        UIEventManager.instance.AddEvent(UIEventEnum.Switch_other_role_2d_Or_3d, ReloadModels);
        EventDeleManager.instance.characterControllerEvent += target =>
        {
            if (target is { IsShown: false })
                ResortVisible();
        };
    }

    public PlayerBase? Create(long id, gs2c_look_info_player message)
    {
        if (!TryCreate(id, out var unit))
            return null;
        unit.m_info.SetInfo(message);
        Place(unit);
        if (message.posinfos is [var next, ..])
            unit.Move(unit.m_info.m_pos, Vector3SCChange.S2C(next.x, next.y, 0), 0, 0, MoveOrWalkState.Run);
        return unit;
    }

    private protected override void OnCreated(PlayerBase unit)
    {
        Created?.Invoke(unit);
        AddShowPlayer(unit);
    }

    private protected override void OnRemoved(PlayerBase unit)
    {
        UIEventManager.instance.OnEvent(UIEventEnum.CompanionChanged, 0f, unit.m_info.m_ID);
        RemoveShowPlayer(unit);
        PetManager.instance.ShowWithOwners();
    }

    public override void Clear()
    {
        m_showing.Clear();
        inCameraPlayerlist.Clear();
        base.Clear();
    }

    // Substitute models

    /// <summary>The simple model of each career.</summary>
    public static string GetDefaulModelName(CommonEnum.Career_Type career) => career switch
    {
        CommonEnum.Career_Type.Taoist => "L01_DS_chaodimo",
        CommonEnum.Career_Type.Master => "L01_FS_chaodimo",
        _ => "L01_ZS_chaodimo",
    };

    /// <summary>The uniform model of anonymous free-for-all maps.</summary>
    public static string defalutAreaActicityModleName(int sex) => sex != 0 ? "L01_ZS_M_neiyi" : "FS02_LV01_BuYi";

    void OnSetting(string name)
    {
        switch (name)
        {
            case nameof(LocallySaveFile.ScreenNumLevel): ShowPlayerTypeChange(); break;
            case nameof(LocallySaveFile.IsOpenSimplePlayer) when LocallySaveFile.instance.IsOpenSimplePlayer: DefaulPlayerShow(); break;
            case nameof(LocallySaveFile.IsOpenSimplePlayer): ReductionPlayerShow(); break;
            case nameof(LocallySaveFile.IsHidePlayerWing): ShowPlayerWing(); break;
            case nameof(LocallySaveFile.ShieldingEffect): ShowPlayerEffect(); break;
        }
    }

    public void ShowPlayerWing()
    {
        foreach (var player in All)
            player.CreateWing();
    }

    public void ShowPlayerEffect()
    {
        Hero?.MeshController.Live()?.ShowEffect();
        foreach (var player in All)
            player.MeshController.Live()?.ShowEffect();
    }

    public void DefaulPlayerShow() => ChangeFigures(simple: true);
    public void ReductionPlayerShow() => ChangeFigures(simple: false);

    void ChangeFigures(bool simple)
    {
        foreach (var player in All)
        {
            player.m_info.m_modelName = simple ? GetDefaulModelName(player.m_info.m_career) : player.m_info.m_older_modelName;
            player.ChangeModelMesh();
        }
    }

    /// <summary>The hero enters or leaves a map with uniform models.</summary>
    public void ShowAreaModle(bool on)
    {
        if (!on)
            UIEventManager.instance.OnEvent(UIEventEnum.HeroFigureChanged);
        else if (Hero is { } hero)
            hero.SetClothes("", null, hero.m_info.m_sex, 0);
        ReloadModels();
    }

    void ReloadModels()
    {
        foreach (var player in All)
            player.ChangeModelMesh();
    }
}
