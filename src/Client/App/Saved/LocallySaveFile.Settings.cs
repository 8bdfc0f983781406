namespace Willowgate;

/// <summary>The settings of the account in use. Setting one raises its events at once.</summary>
public partial class LocallySaveFile
{
    /// <summary>Raised with the name of the property that was set.</summary>
    public static event Action<string>? Changed;

    public string Account { get => Get(Settings.Account); set => Set(Settings.Account, value); }

    public string Password
    {
        get => CurAccountData?.MPassword ?? "";
        set => CurAccountData?.MPassword = value;
    }

    public float SfxVolume { get => Get(Settings.SfxVolume); set => Set(Settings.SfxVolume, value); }
    public float SoundVolume { get => Get(Settings.SoundVolume); set => Set(Settings.SoundVolume, value); }
    public float MapScale { get => Get(Settings.MapScale); set => Set(Settings.MapScale, value); }
    public int QualityLevel { get => Get(Settings.QualityLevel); set => Set(Settings.QualityLevel, value); }

    /// <summary>How many other players are shown at most.</summary>
    public int ScreenNumLevel { get => Get(Settings.ScreenNumLevel); set => Set(Settings.ScreenNumLevel, value); }

    public float RoleRotateX { get => Get(Settings.RoleRotateX); set => Set(Settings.RoleRotateX, value); }
    public float RoleRotateZ { get => Get(Settings.RoleRotateZ); set => Set(Settings.RoleRotateZ, value); }
    public float RoleScale { get => Get(Settings.RoleScale); set => Set(Settings.RoleScale, value); }
    public bool SeeWings { get => Get(Settings.SeeWings); set => Set(Settings.SeeWings, value); }

    public bool BSell => IsOpenAutoResyscle;
    public bool IsOpenAutoResyscle { get => Get(Settings.IsOpenAutoResyscle); set => Set(Settings.IsOpenAutoResyscle, value); }
    public bool IsOpenAutoDecos { get => Get(Settings.IsOpenAutoDecos); set => Set(Settings.IsOpenAutoDecos, value); }

    // Lists of items, one entry a role: its id, a comma, each item's type followed by ";"; entries are joined by "|".
    public string SellStr { get => Get(Settings.SellStr); set => Set(Settings.SellStr, value); }
    public string PickStr { get => Get(Settings.PickStr); set => Set(Settings.PickStr, value); }
    public string DecoItemStr { get => Get(Settings.DecoItemStr); set => Set(Settings.DecoItemStr, value); }
    public string ResycItemStr { get => Get(Settings.ResycItemStr); set => Set(Settings.ResycItemStr, value); }
    public string NameRedItemStr { get => Get(Settings.NameRedItemStr); set => Set(Settings.NameRedItemStr, value); }

    /// <summary>The same form, with "1" or "0" in place of the items.</summary>
    public string IsOpenAutoResyscleStr { get => Get(Settings.IsOpenAutoResyscleStr); set => Set(Settings.IsOpenAutoResyscleStr, value); }

    public bool ShieldingPlayer { get => Get(Settings.ShieldingPlayer); set => Set(Settings.ShieldingPlayer, value); }
    public bool ShieldingMonster { get => Get(Settings.ShieldingMonster); set => Set(Settings.ShieldingMonster, value); }
    public bool ShieldingEffect { get => Get(Settings.ShieldingEffect); set => Set(Settings.ShieldingEffect, value); }
    public bool ShieldingTitle { get => Get(Settings.ShieldingTitle); set => Set(Settings.ShieldingTitle, value); }
    public bool ShowPet { get => Get(Settings.ShowPet); set => Set(Settings.ShowPet, value); }
    public bool ShowPlayerName { get => Get(Settings.ShowPlayerName); set => Set(Settings.ShowPlayerName, value); }
    public bool ShowMonsterName { get => Get(Settings.ShowMonsterName); set => Set(Settings.ShowMonsterName, value); }
    public bool ShowLev { get => Get(Settings.ShowLev); set => Set(Settings.ShowLev, value); }
    public bool ShowHp { get => Get(Settings.ShowHp); set => Set(Settings.ShowHp, value); }
    public bool ShowHuDhp { get => Get(Settings.ShowHuDhp); set => Set(Settings.ShowHuDhp, value); }
    public bool IsCloseOtherPlayerShadow
    {
        get => Get(Settings.IsCloseOtherPlayerShadow);
        set => Set(Settings.IsCloseOtherPlayerShadow, value);
    }
    public bool IsOpenSimplePlayer { get => Get(Settings.IsOpenSimplePlayer); set => Set(Settings.IsOpenSimplePlayer, value); }
    public bool IsHidePlayerWing { get => Get(Settings.IsHidePlayerWing); set => Set(Settings.IsHidePlayerWing, value); }
    public bool IsShowDebug { get => Get(Settings.IsShowDebug); set => Set(Settings.IsShowDebug, value); }
    public bool Me2D { get => Get(Settings.Me2D); set => Set(Settings.Me2D, value); }
    public bool MeOtherRole2D { get => Get(Settings.MeOtherRole2D); set => Set(Settings.MeOtherRole2D, value); }
    public bool MeAllRole2D { get => Get(Settings.MeAllRole2D); set => Set(Settings.MeAllRole2D, value); }

    /// <summary>Graphics preset 1 to 3, lowest first; each sets several other settings.</summary>
    public int ScreenDefinition { get => Get(Settings.ScreenDefinition); set => Set(Settings.ScreenDefinition, value); }

    public bool PickupAll { get => Get(Settings.PickupAll); set => Set(Settings.PickupAll, value); }
    public bool GetCurrentMsg { get => Get(Settings.GetCurrentMsg); set => Set(Settings.GetCurrentMsg, value); }
    public bool GetFuncMsg { get => Get(Settings.GetFuncMsg); set => Set(Settings.GetFuncMsg, value); }
    public bool GetPrivateMsg { get => Get(Settings.GetPrivateMsg); set => Set(Settings.GetPrivateMsg, value); }
    public bool AutoAlive { get => Get(Settings.AutoAlive); set => Set(Settings.AutoAlive, value); }
    public bool AutoHuiCheng { get => Get(Settings.AutoHuiCheng); set => Set(Settings.AutoHuiCheng, value); }
    public bool AutoRandomFly { get => Get(Settings.AutoRandomFly); set => Set(Settings.AutoRandomFly, value); }
    public bool AutoMoFaDun { get => Get(Settings.AutoMoFaDun); set => Set(Settings.AutoMoFaDun, value); }
    public bool OnlyCiSha { get => Get(Settings.OnlyCiSha); set => Set(Settings.OnlyCiSha, value); }
    public bool ShowAutoBeatBack { get => Get(Settings.ShowAutoBeatBack); set => Set(Settings.ShowAutoBeatBack, value); }
    public bool ShowAutoDoubleHit { get => Get(Settings.ShowAutoDoubleHit); set => Set(Settings.ShowAutoDoubleHit, value); }
    public bool ShowWarriorAutoSkillOne
    {
        get => Get(Settings.ShowWarriorAutoSkillOne);
        set => Set(Settings.ShowWarriorAutoSkillOne, value);
    }
    public bool ShowWarriorAutoSkillTwo
    {
        get => Get(Settings.ShowWarriorAutoSkillTwo);
        set => Set(Settings.ShowWarriorAutoSkillTwo, value);
    }
    public bool ShowWarriorAutoSkillThree
    {
        get => Get(Settings.ShowWarriorAutoSkillThree);
        set => Set(Settings.ShowWarriorAutoSkillThree, value);
    }
    public bool ShowWarriorAutoSkillFore
    {
        get => Get(Settings.ShowWarriorAutoSkillFore);
        set => Set(Settings.ShowWarriorAutoSkillFore, value);
    }
    public bool ShowMasterAutoSkillOne { get => Get(Settings.ShowMasterAutoSkillOne); set => Set(Settings.ShowMasterAutoSkillOne, value); }
    public bool ShowMasterAutoSkillTwo { get => Get(Settings.ShowMasterAutoSkillTwo); set => Set(Settings.ShowMasterAutoSkillTwo, value); }
    public bool ShowMasterAutoSkillThree
    {
        get => Get(Settings.ShowMasterAutoSkillThree);
        set => Set(Settings.ShowMasterAutoSkillThree, value);
    }
    public bool ShowMasterAutoSkillFore
    {
        get => Get(Settings.ShowMasterAutoSkillFore);
        set => Set(Settings.ShowMasterAutoSkillFore, value);
    }
    public bool ShowTaoistAutoSkillOne { get => Get(Settings.ShowTaoistAutoSkillOne); set => Set(Settings.ShowTaoistAutoSkillOne, value); }
    public bool ShowTaoistAutoSkillTwo { get => Get(Settings.ShowTaoistAutoSkillTwo); set => Set(Settings.ShowTaoistAutoSkillTwo, value); }
    public bool ShowTaoistAutoSkillThree
    {
        get => Get(Settings.ShowTaoistAutoSkillThree);
        set => Set(Settings.ShowTaoistAutoSkillThree, value);
    }
    public bool ShowTaoistAutoSkillFore
    {
        get => Get(Settings.ShowTaoistAutoSkillFore);
        set => Set(Settings.ShowTaoistAutoSkillFore, value);
    }

    /// <summary>Applies all settings of a graphics preset.</summary>
    public void ScreenDefinitionChange(int level)
    {
        if (level is < 1 or > 3)
            return;
        foreach (var row in Settings.Displays)
            Set(row.Setting, level switch { 1 => row.Light, 2 => row.Middle, _ => row.Full });
    }

    public T Get<T>(SavedSetting<T> setting) where T : IParsable<T> =>
        CurAccountData is { } account ? account.Get(setting) : setting.Absent;

    public void Set<T>(SavedSetting<T> setting, T value) where T : IParsable<T>
    {
        if (setting.OnlyChanges && (CurAccountData is null || EqualityComparer<T>.Default.Equals(Get(setting), value)))
            return;
        setting.BeforeChange?.Invoke();
        CurAccountData?.Set(setting, value);
        setting.AfterChange?.Invoke(value);
        Changed?.Invoke(setting.Name);
    }
}
