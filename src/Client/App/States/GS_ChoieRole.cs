namespace Willowgate;

/// <summary>Role selection. The window waits for the role scene. Resource updates are checked on entering
/// and leaving, and are mandatory.</summary>
public sealed class GS_ChoieRole() : GameState(ChoiceRole)
{
    Task<bool>? _hasUpdate;
    bool _isOpen;

    public override void Enter(GameStateData data)
    {
        UIEventManager.instance.OnEvent(UIEventEnum.Summon_Boss_Dead);
        base.Enter(data);
        _hasUpdate = IHotUpdate.Current?.HasUpdate();
    }

    public override void Update(GameStateData data)
    {
        if (_isOpen || LoadingScene is { Done: false } || _hasUpdate is { IsCompleted: false })
            return;
        _isOpen = true;
        if (_hasUpdate is { IsCompletedSuccessfully: true, Result: true })
            AskToRestart();
        else
            IStage.Current.Open("UIChoiceRole");
    }

    public override async void Release(GameStateData data)
    {
        if (IHotUpdate.Current is { } update && await update.HasUpdate())
            AskToRestart();
    }

    static void AskToRestart() => UIEventManager.instance.OnEvent(UIEventEnum.ResartApp);
}
