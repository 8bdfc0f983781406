namespace Willowgate;

/// <summary>The object that the game starts with and that outlives every scene.</summary>
public partial class WinMain : MonoSingleInstanceDontDestroy<WinMain>
{
    /// <summary>Frames between two releases of unused assets.</summary>
    const int FramesBetweenCleanups = 9000;

    Game? _game;

    /// <summary>Screen height divided by the design height.</summary>
    public static float ScreenScale => Screen.Height / 1080f;

    /// <summary>Whether this is an emulator; always true on the desktop.</summary>
    public static bool IsSimulator => true;

    /// <summary>Shows the waiting overlay. Any thread may call.</summary>
    public static void OpenHoldOn() => MainThread.Post(static () => IStage.Current.Open("UIHoldOn"));

    /// <summary>Hides the waiting overlay. Any thread may call.</summary>
    public static void CloseHoldOn() => MainThread.Post(static () => IStage.Current.Close("UIHoldOn"));

    protected override void OnStart()
    {
        ListenAlways(UIEventEnum.PingChanged, ReadClock);
        SmartTimer.ServerSeconds = static () => Helpers.serverTime;
        Run(Begin());
    }

    protected override void OnFrame()
    {
        _game?.Tick();
        if (Clock.Frame % FramesBetweenCleanups == 0)
            Assets.ReleaseUnused();
    }

    protected override void OnStep() => TimeTaskManager.instance.Update();

    protected override void OnQuit() => _game?.GameDestroy();

    /// <summary>The server has just sent its time.</summary>
    static void ReadClock(long ping)
    {
        Helpers.instance.UpdateServiceOpenDays();
        WholePointTime.instance.SetTime((long)(Helpers.DateOf(Helpers.serverTime) - DateTime.UnixEpoch).TotalSeconds);
    }
}
