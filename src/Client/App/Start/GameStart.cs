namespace Willowgate;

/// Hands over from the hot update to the game; the callbacks of downloads run on this object.
public sealed class GameStart : MonoSingleInstanceDontDestroy<GameStart>
{
    bool _isAsking;

    /// Takes effect when the tables are next loaded.
    public static bool isUseLowLevelVfx { get => SkillDefManager.UsesLowCostEffects; set => SkillDefManager.UsesLowCostEffects = value; }

    /// The hot update is over.
    public void StartGame() => WinMain.instance.Inite();

    protected override void OnCreated()
    {
        base.OnCreated();
        ListenAlways(UIEventEnum.ResartApp, OnResartApp);
    }

    async void OnResartApp()
    {
        if (_isAsking)
            return;
        _isAsking = true;
        await IStage.Current.AskRestart("检查到您有新资源需要更新，请重新启动游戏进行更新。");
        _isAsking = false;
        IPlatformServices.Current.Restart();
    }
}
