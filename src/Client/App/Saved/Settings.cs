using System.Runtime.CompilerServices;

namespace Willowgate;

/// <summary>All settings of an account, in the order in which they are stored.</summary>
public static partial class Settings
{
    static readonly List<SavedSetting> s_all = [];

    public static IReadOnlyList<SavedSetting> All => s_all;

    public static readonly SavedSetting<bool> OnlyCiSha = Row("onlyCisha", false);
    public static readonly SavedSetting<bool> IsOpenAutoDecos = Row("isOpenAutoDecos", false);
    public static readonly SavedSetting<bool> IsOpenAutoResyscle = Row("isOpenAutoResyscle", false);
    public static readonly SavedSetting<bool> ShieldingPlayer = Row("shieldingPlayer", false,
        after: shown => Raise(shown ? UIEventEnum.MainPlayerShowCircleShadow : UIEventEnum.MainPlayerHideCircleShadow));
    public static readonly SavedSetting<bool> ShowPet = Row("shieldingPet", true, onlyChanges: true);
    public static readonly SavedSetting<bool> ShieldingMonster = Row("shieldingMonster", false);
    public static readonly SavedSetting<bool> ShieldingEffect = Row("shieldingEffect", false, after: isHidden =>
    {
        GameEntry.Event.CommonEvent.Dispatch((int)CommonEventEnum.OpenOrCloseWeaponsEffects, !isHidden);
        GameEntry.Event.CommonEvent.Dispatch((int)CommonEventEnum.OpensOrCloseRoleEffect, !isHidden);
    });
    public static readonly SavedSetting<bool> ShieldingTitle = Row("shieldingTitle", false, after: _ => Display(UIEventEnum.TitleShow));
    public static readonly SavedSetting<bool> PickupAll = Row("pickupAll", true);
    public static readonly SavedSetting<bool> AutoLieHuo = Row("autoLieHuo", false);
    public static readonly SavedSetting<bool> AutoKaiTianZan = Row("autoKaiTianZan", false);
    public static readonly SavedSetting<bool> ShowPlayerName = Row("showPlayerName", true, after: _ => Display(UIEventEnum.PlayerNameShow));
    public static readonly SavedSetting<bool> ShowMonsterName =
        Row("showMonsterName", true, after: _ => Display(UIEventEnum.MonsterNameShow));
    public static readonly SavedSetting<bool> ShowLev = Row("showLev", true, after: _ => Display(UIEventEnum.LevShow));
    public static readonly SavedSetting<bool> ShowHp = Row("showHp", true, after: _ => Display(UIEventEnum.HpShow));
    public static readonly SavedSetting<bool> ShowHuDhp = Row("showHUDhp", true);
    public static readonly SavedSetting<bool> AutoAlive = Row("autoAlive", false);
    public static readonly SavedSetting<bool> AutoMoFaDun = Row("autoMoFaDun", true, absent: false);
    public static readonly SavedSetting<bool> AutoRandomFly = Row("autoSuiji", false);
    public static readonly SavedSetting<bool> AutoHuiCheng = Row("autoHuicheng", false);
    public static readonly SavedSetting<bool> GetCurrentMsg = Row("getcurMsg", true);
    public static readonly SavedSetting<bool> GetFuncMsg = Row("getfuncMsg", true);
    public static readonly SavedSetting<bool> GetPrivateMsg = Row("getprivateMsg", true);
    public static readonly SavedSetting<bool> ShowAutoBeatBack = Row("autoBeatBack", true);
    public static readonly SavedSetting<bool> ShowAutoDoubleHit = Row("autoDoubleHit", true);
    public static readonly SavedSetting<bool> ShowWarriorAutoSkillOne = Row("autoSkillOne", false, absent: true);
    public static readonly SavedSetting<bool> ShowWarriorAutoSkillTwo = Row("autoSkillTwo", false, absent: true);
    public static readonly SavedSetting<bool> ShowWarriorAutoSkillThree = Row("autoSkillThree", false, absent: true);
    public static readonly SavedSetting<bool> ShowWarriorAutoSkillFore = Row("autoSkillFore", false, absent: true);
    public static readonly SavedSetting<bool> ShowMasterAutoSkillOne = Row("masterAutoSkillOne", false, absent: true);
    public static readonly SavedSetting<bool> ShowMasterAutoSkillTwo = Row("masterAutoSkillTwo", false, absent: true);
    public static readonly SavedSetting<bool> ShowMasterAutoSkillThree = Row("masterAutoSkillThree", false, absent: true);
    public static readonly SavedSetting<bool> ShowMasterAutoSkillFore = Row("masterAutoSkillFore", false, absent: true);
    public static readonly SavedSetting<bool> ShowTaoistAutoSkillOne = Row("taoistAutoSkillOne", false, absent: true);
    public static readonly SavedSetting<bool> ShowTaoistAutoSkillTwo = Row("taoistAutoSkillTwo", false, absent: true);
    public static readonly SavedSetting<bool> ShowTaoistAutoSkillThree = Row("taoistAutoSkillThree", false, absent: true);
    public static readonly SavedSetting<bool> ShowTaoistAutoSkillFore = Row("taoistAutoSkillFore", false, absent: true);
    public static readonly SavedSetting<float> CemaraAngle = Row("cemaraAngle", 30f);
    public static readonly SavedSetting<float> MapScale = Row("m_mapScale", 0.5f, isValid: IsShare);
    public static readonly SavedSetting<float> RoleRotateX = Row("m_role_rotate_x_slider", 0f);
    public static readonly SavedSetting<float> RoleRotateZ = Row("m_role_rotate_z_slider", 0f);
    public static readonly SavedSetting<float> RoleScale = Row("m_role_scale_slider", 0.28f);
    public static readonly SavedSetting<float> SfxVolume = Row("m_sfxVolume", 0.85f, isValid: IsShare);
    public static readonly SavedSetting<float> SoundVolume = Row("m_soundVolume", 0.85f, isValid: IsShare);
    public static readonly SavedSetting<string> Account = Row("m_account", "");

    /// <summary>Always stored empty: the password itself is in the secret store.</summary>
    public static readonly SavedSetting<string> Password = Row("m_password", "");

    public static readonly SavedSetting<int> QualityLevel =
        Row("m_qualityLevel", (int)DevicePerformanceUtil.GetDevicePerformanceLevel(), absent: 0);
    public static readonly SavedSetting<int> ScreenNumLevel = Row("m_screenNumLevel", 16, onlyChanges: true,
        isValid: static count => count >= 0, after: _ => SceneEventManager.instance.OnEvent(SceneEventEnum.ShowPlayerTypeChange));
    public static readonly SavedSetting<bool> IsShowDebug = Row("isdebug", false);
    public static readonly SavedSetting<bool> Me2D = Row("m_me_2d", false, before: BeforeFlat,
        after: _ => Raise(UIEventEnum.Switch_me_2d_Or_3d));
    public static readonly SavedSetting<bool> MeOtherRole2D = Row("m_other_role_2d", false, before: BeforeFlat,
        after: _ => Raise(UIEventEnum.Switch_other_role_2d_Or_3d));
    public static readonly SavedSetting<bool> MeAllRole2D = Row("m_all_role_2d", false, before: BeforeFlat, after: _ =>
    {
        Raise(UIEventEnum.Switch_other_role_2d_Or_3d);
        Raise(UIEventEnum.Switch_me_2d_Or_3d);
    });
    public static readonly SavedSetting<bool> IsCloseOtherPlayerShadow = Row("closeotherplayershadow", false, after: _ =>
        Display(UIEventEnum.PLayerShadowShow));
    public static readonly SavedSetting<bool> IsOpenSimplePlayer = Row("opensimpleplayer", false);
    public static readonly SavedSetting<int> ScreenDefinition = Row("m_screendefinition", 3, onlyChanges: true, after: level =>
    {
        Display(UIEventEnum.ScreenDefinition);
        LocallySaveFile.instance.ScreenDefinitionChange(level);
    });
    public static readonly SavedSetting<bool> IsHidePlayerWing = Row("hidePlayerWing", false);
    public static readonly SavedSetting<bool> SeeWings =
        Row("m_bSeeWings", true, after: shown => GEM.instance.OnEvent(GameEventEnum.See_Wings, shown));
    public static readonly SavedSetting<string> SellStr = Row("sells", "");
    public static readonly SavedSetting<string> PickStr = Row("picks", "");
    public static readonly SavedSetting<string> DecoItemStr = Row("decos", "");
    public static readonly SavedSetting<string> ResycItemStr = Row("resyc", "");
    public static readonly SavedSetting<string> NameRedItemStr = Row("nameRedItem", "");
    public static readonly SavedSetting<string> IsOpenAutoResyscleStr = Row("IsOpenAutoResyscleStr", "");

    /// <summary>The values of the three graphics presets, lowest first.</summary>
    internal static readonly (SavedSetting<bool> Setting, bool Light, bool Middle, bool Full)[] Displays =
    [
        (ShowPlayerName, true, true, true),
        (ShowMonsterName, false, false, true),
        (ShieldingTitle, true, true, false),
        (ShowHp, false, true, true),
        (ShieldingMonster, true, true, false),
        (ShieldingEffect, true, true, false),
        (ShowPet, false, true, true),
        (ShowHuDhp, false, true, true),
        (IsCloseOtherPlayerShadow, true, true, false),
        (IsOpenSimplePlayer, true, false, false),
        (IsHidePlayerWing, true, true, false),
    ];

    static SavedSetting<T> Row<T>(string key, T preset, Action<T>? after = null, Action? before = null, bool onlyChanges = false,
        Predicate<T>? isValid = null, [CallerMemberName] string name = "")
        where T : IParsable<T> => Row(key, preset, preset, after, before, onlyChanges, isValid, name);

    static SavedSetting<T> Row<T>(string key, T preset, T absent, Action<T>? after = null, Action? before = null,
        bool onlyChanges = false, Predicate<T>? isValid = null, [CallerMemberName] string name = "")
        where T : IParsable<T>
    {
        var row = new SavedSetting<T>(s_all.Count, name, key, preset, absent)
        {
            AfterChange = after, BeforeChange = before,
            OnlyChanges = onlyChanges, IsValid = isValid,
        };
        s_all.Add(row);
        return row;
    }

    static bool IsShare(float value) => value is >= 0 and <= 1;

    static void Raise(UIEvent key) => UIEventManager.instance.OnEvent(key);
    static void Display(int id) => EventDeleManager.instance.uiEventEnum?.Invoke(id);
    static void BeforeFlat() => Raise(UIEventEnum.Switch_me_2d_Or_3d_other);
}
