namespace Willowgate;

/// <summary>Hands over from the hot update to the game; the callbacks of downloads run on this object.</summary>
public sealed class GameStart : MonoSingleInstanceDontDestroy<GameStart>
{
    bool _isAsking;

    /// <summary>Takes effect when the tables are next loaded.</summary>
    public static bool isUseLowLevelVfx { get => SkillDefManager.UsesLowCostEffects; set => SkillDefManager.UsesLowCostEffects = value; }

    /// <summary>The hot update is over.</summary>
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
