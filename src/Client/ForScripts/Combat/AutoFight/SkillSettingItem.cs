namespace Willowgate;

/// <summary>A button that runs the handler which it was given.</summary>
public sealed class SkillSettingItem : Component
{
    Action? cur_handler;

    public void ModuleUpdate(Action handler) => cur_handler = handler;

    public void OnOpenSkillSetting() => cur_handler?.Invoke();
}
