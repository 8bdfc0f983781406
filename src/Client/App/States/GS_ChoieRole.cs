namespace Willowgate;

/// The player chooses a role. The window waits for the scene on which the roles stand.
public sealed class GS_ChoieRole() : GameState(ChoiceRole)
{
    bool _isWindowOpen;

    public override void Enter(GameStateData data)
    {
        UIEventManager.instance.OnEvent(UIEventEnum.Summon_Boss_Dead);
        base.Enter(data);
        AskForNews();
    }

    public override void Update(GameStateData data)
    {
        if (_isWindowOpen || Coming is { Done: false })
            return;
        _isWindowOpen = true;
        IStage.Current.Open("UIChoiceRole");
    }

    /// Between two roles is a good moment to take newer resources.
    static async void AskForNews()
    {
        if (IHotUpdate.Current is { } update && await update.HasNews())
            UIEventManager.instance.OnEvent(UIEventEnum.ResartApp);
    }
}
