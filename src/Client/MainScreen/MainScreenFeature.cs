namespace Willowgate;

sealed class MainScreenFeature : IFeature
{
    public void Register()
    {
        SceneHelper.At(Stage.Clear, static () => UIManager.instance.CloseUI<UIMain>());
        SceneHelper.At(Stage.Clear, static () => UnitTemplates.ReadAhead(ResourceType.UIRes, nameof(UIMain)));
        SceneHelper.At(Stage.Things, UIPortal.ShowAll);
        SceneHelper.At(Stage.Over, OpenMainScreen);
        SceneHelper.At(Stage.Close, OpenMainScreen);
        PlayerData.FightingPowerChanged -= ShowPowerChange;
        PlayerData.FightingPowerChanged += ShowPowerChange;
        EventDeleManager.instance.bottomRemindTypeEvent -= Reminders.Note;
        EventDeleManager.instance.bottomRemindTypeEvent += Reminders.Note;
    }

    static void OpenMainScreen() => UIManager.instance.OpenUI<UIMain>();

    /// <summary>What the server adds up while the role enters is no change.</summary>
    static void ShowPowerChange(int old, int current)
    {
        if (UIManager.instance.GetUI<UIMain>() is not null)
            UIManager.instance.OpenUI<UIFightingChange>().ShowFighting(current, old);
    }
}
