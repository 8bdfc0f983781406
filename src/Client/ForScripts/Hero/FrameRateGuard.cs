namespace Willowgate;

/// <summary>Lowers the picture quality by one level when the game has been slow for a while.</summary>
public sealed class FrameRateGuard
{
    const float MinRate = 20, SlowSeconds = 3;

    float _slowSeconds;

    /// <summary>Call each frame to keep the guard active.</summary>
    public void CheckPlayerShadowShow(float fps, float seconds)
    {
        var save = LocallySaveFile.instance;
        _slowSeconds = fps < MinRate && save.ScreenDefinition > 1 ? _slowSeconds + seconds : 0;
        if (_slowSeconds < SlowSeconds)
            return;
        _slowSeconds = 0;
        save.ScreenDefinition--;
        UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "检查到您当前游戏卡顿，已经帮您自动优化\n（可在设置中改变显示模式）");
    }
}
