namespace Willowgate;

/// The object that the game starts with and that outlives every scene.
public partial class WinMain : MonoSingleInstanceDontDestroy<WinMain>
{
    /// Frames between two releases of unused assets.
    const int FramesBetweenCleanups = 9000;

    Game? _game;

    /// Screen height divided by the design height.
    public static float ScreenScale => Screen.Height / 1080f;

    /// Whether this is an emulator; always true on the desktop.
    public static bool IsSimulator => true;

    /// Shows and hides the waiting overlay. Any thread may call.
    public static void OpenHoldOn() => MainThread.Post(static () => IStage.Current.Open("UIHoldOn"));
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

    /// The server has just sent its time.
    static void ReadClock(long ping)
    {
        Helpers.instance.UpdateServiceOpenDays();
        WholePointTime.instance.SetTime((long)(Helpers.DateOf(Helpers.serverTime) - DateTime.UnixEpoch).TotalSeconds);
    }
}
