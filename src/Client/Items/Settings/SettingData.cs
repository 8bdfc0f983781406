namespace Willowgate;

/// <summary>The role's thresholds for potions and escape scrolls. The server keeps them.</summary>
public sealed partial class SettingData : RoleStore<SettingData>
{
    static readonly int[] s_defaults = [80, 60, 20, 30, 50, 50];

    /// <summary>In percent: health potion, mana potion, town scroll, random scroll, instant health potion, instant mana potion.</summary>
    public readonly int[] autoSetSliderVal = [.. s_defaults];

    /// <summary>The server has sent the thresholds.</summary>
    public Action? Changed;

    public void SetDefalutData() => s_defaults.CopyTo(autoSetSliderVal, 0);

    /// <summary>Each entry's `id` is the threshold of its slot.</summary>
    public void IniteSetAutoDrinkData(IReadOnlyList<properity> thresholds)
    {
        for (int slot = 0; slot < Math.Min(thresholds.Count, autoSetSliderVal.Length); slot++)
            autoSetSliderVal[slot] = thresholds[slot].id;
        Changed?.Invoke();
    }

    [MessageHandler]
    static void Processergs2c_quick_item_set(gs2c_quick_item_set message) => instance.IniteSetAutoDrinkData(message.hp);
}

sealed class ItemsSettingsFeature : IFeature
{
    public void Register()
    {
        PlayerData.Entering -= TakeThresholds;
        PlayerData.Entering += TakeThresholds;

        // The windows in which the player ticks items save when they hide, which none of these ends lets them do.
        WorldReset.Register(ResetStep.Save, SystemSettingManager.SaveAll);
        Game.Leaving += SystemSettingManager.SaveAll;
    }

    static void TakeThresholds(PlayerData player, gs2c_player_property message) =>
        SettingData.instance.IniteSetAutoDrinkData(message.hpSetting);
}

public sealed partial class GameGlobalData
{
    public SettingData settingData => SettingData.instance;
}
