namespace Willowgate;

/// <summary>The page 画面: three presets. Its other ticks are `SettingToggle`s.</summary>
public sealed class SettingShowView : Component
{
    /// <summary>The lightest first.</summary>
    [Field] List<Toggle> presets = [];
    [Field] Toggle togDebug = null!;

    protected override void OnCreated()
    {
        togDebug.Owner.Active = DebugHelper.m_debug;
        foreach (var (index, preset) in presets.Index())
            preset.Clicked.Add(() => LocallySaveFile.instance.ScreenDefinition = index + 1);
    }

    protected override void OnEnabled()
    {
        Listen(() => ref EventDeleManager.instance.uiEventEnum, ChangeSystemSetting);
        ChangeSystemSetting(UIEventEnum.ScreenDefinition);
    }

    void ChangeSystemSetting(int setting)
    {
        if (setting == UIEventEnum.ScreenDefinition)
            presets.ElementAtOrDefault(LocallySaveFile.instance.ScreenDefinition - 1)?.SetQuietly(true);
    }

    void OnhudOpenDebugChange()
    {
        if (togDebug.Value)
            UIEventManager.instance.OnEvent(UIEventEnum.OPEN_DEBUG);
    }

    void ClickDefalut()
    {
        LocallySaveFile.instance.ScreenDefinition = presets.Count;
        SettingToggle.ResetAll(Owner);
    }
}
