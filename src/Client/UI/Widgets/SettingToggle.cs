namespace Willowgate;

/// <summary>Binds its object's toggle to a row of `Settings`, by the row's name. It follows changes made elsewhere.</summary>
public sealed class SettingToggle : Component
{
    public string setting = "";

    SavedSetting<bool> Row => (SavedSetting<bool>)Settings.All.First(row => row.Name == setting);

    /// <summary>Resets every toggle on and below the object to its default.</summary>
    public static void ResetAll(SceneObject page)
    {
        List<SettingToggle> toggles = [];
        page.AllBelow(toggles);
        foreach (var toggle in toggles)
            toggle.Store((bool)toggle.Row.Preset);
    }

    protected override void OnCreated() => Owner.Get<Toggle>()!.Changed.Add((_, isOn) => Store(isOn));

    protected override void OnEnabled()
    {
        Listen<Action<string>>(handler => LocallySaveFile.Changed += handler, handler => LocallySaveFile.Changed -= handler, Show);
        Show(setting);
    }

    void Show(string changed)
    {
        if (changed == setting)
            Owner.Get<Toggle>()!.SetQuietly(LocallySaveFile.instance.Get(Row));
    }

    void Store(bool isOn)
    {
        if (LocallySaveFile.instance.Get(Row) != isOn)
            LocallySaveFile.instance.Set(Row, isOn);
    }
}
