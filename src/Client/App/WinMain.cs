namespace Willowgate;

/// The object that the game starts with and that outlives every scene.
public partial class WinMain : MonoSingleInstanceDontDestroy<WinMain>
{
    /// Goes on with the start once the privacy page has been accepted.
    public void Init() { }

    /// Shows and hides the waiting overlay. Any thread may call.
    public static void OpenHoldOn() => MainThread.Post(static () => IStage.Current.Open("UIHoldOn"));
    public static void CloseHoldOn() => MainThread.Post(static () => IStage.Current.Close("UIHoldOn"));
}
