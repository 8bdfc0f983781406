namespace Willowgate;

/// <summary>For a host that suspends the program.</summary>
public partial class Game
{
    const int MaxPauseSeconds = 60;

    public static bool AutoLoginReconnect { get => ClientSession.IsAutomatic; set => ClientSession.IsAutomatic = value; }

    public static void ReturnLogin() => ILoginFlow.Current?.ShowLogin();

    public static async void TimeDisConnect()
    {
        await IStage.Current.Ask("网络异常，重新登录", "确定");
        ReturnLogin();
    }

    /// <summary>After a long pause the servers have dropped the session.</summary>
    public void OnResume(long pauseTime)
    {
        GameStateEnum[] connected =
            [GameStateEnum.Game_Play, GameStateEnum.Choice_Server, GameStateEnum.Create_Role, GameStateEnum.Choice_Role];
        _data.PauseTime = pauseTime;
        if (pauseTime <= MaxPauseSeconds || !connected.Any(GameStateMachine.instance.In))
            return;
        ClientSession.Begin(SessionState.Leaving);
        GatewayClient.Inst.Disconnect();
        TimeDisConnect();
    }
}
