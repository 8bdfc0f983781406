using System.Collections;

namespace Willowgate;

/// The start-up sequence, from the splash to the login screen.
public partial class WinMain
{
    const string PrivacyKey = "AndroidAgreement", InstallKey = "installResult";

    /// Seconds between attempts to reach the gateway, and the attempt from which the player is told about the delay.
    const double AttemptInterval = 3;
    const int OverlayFrom = 3;

    bool _isPrivacyAccepted;

    /// Shows the privacy page; true when the player accepts it. Set by Login.
    public static Func<Task<bool>> AskPrivacy { get; set; } = static () => System.Threading.Tasks.Task.FromResult(true);

    /// Game servers are behind gateways that are looked up; else the login server sends their addresses.
    public static bool IsOpenSWG { get; set; } = true;

    /// The privacy page was accepted: start-up continues.
    public void Init() => _isPrivacyAccepted = true;

    IEnumerator Begin()
    {
        var splash = UISplash.Appear();
        yield return Wait.Until(() => splash.IsCompleted);
        if (!Files.CanSave)
        {
            var goesOn = IStage.Current.Ask("无法读写游戏数据目录，本次的账号和设置不会被保存。是否继续？", Helpers.Language(70002), Helpers.Language(70001));
            yield return Wait.Until(() => goesOn.IsCompleted);
            if (!goesOn.Result)
            {
                IPlatformServices.Current.Quit();
                yield break;
            }
        }
        if (Prefs.Text(PrivacyKey) is "" or "false")
        {
            Accept(AskPrivacy());
            yield return Wait.Until(() => _isPrivacyAccepted);
            Prefs.Set(PrivacyKey, "true");
        }
        if (Files.Exists(Define.ModeFilePath) && Files.Read(Define.ModeFilePath) is { } mode)
            Define.ModeType = System.Text.Encoding.UTF8.GetString(mode);
        DebugHelper.m_debug = DebugHelper.m_showInWindow = Define.ModeType != "Release";
        GatewayClient.LogsMessages |= Define.ModeType == "Dev";
        UIEventManager.instance.OnEvent(UIEventEnum.RunModeKnown);

        var config = ServerConfig.Load();
        yield return Wait.Until(() => config.IsCompleted);
        if (!config.Result)
        {
            IPlatformServices.Current.Quit();
            yield break;
        }
        ReportInstallation();
        var update = RunHotUpdate();
        yield return Wait.Until(() => update.IsCompleted);
        if (update.Result)
            GameStart.instance.StartGame();
        else
            IPlatformServices.Current.Quit();
    }

    /// False when it failed and the player does not want to retry.
    static async Task<bool> RunHotUpdate()
    {
        while (IHotUpdate.Current is { } update)
        {
            var run = update.Run();
            await System.Threading.Tasks.Task.WhenAny(run);
            if (run.Exception is not { } error)
                break;
            Log.Exception(error.GetBaseException());
            if (!await AskToRetryResources())
                return false;
        }
        return true;
    }

    internal static Task<bool> AskToRetryResources() =>
        IStage.Current.Ask("游戏资源获取失败无法进入游戏，是否重新获取？", Helpers.Language(70002), Helpers.Language(70001));

    /// Once for each installation.
    static void ReportInstallation()
    {
        if (Prefs.Int(InstallKey) > 0)
            return;
        IPlatformServices.Current.Report("installed");
        Prefs.Set(InstallKey, 1);
    }

    async void Accept(Task<bool> answer)
    {
        if (await answer)
            Init();
        else
            IPlatformServices.Current.Quit();
    }

    /// Starts the game once the resources are ready.
    internal void Inite()
    {
        _game = new Game();
        Run(ReachGateway());
        LuaComponent.instance.Restart();
    }

    /// One attempt at a time: the next begins when the last has ended.
    IEnumerator ReachGateway()
    {
        for (int attempt = 1; Game.IdentifyMessage.Length == 0 && ILoginFlow.Current is { } login; attempt++)
        {
            if (attempt == OverlayFrom)
                OpenHoldOn();
            double began = Clock.Real;
            var reached = login.ReachLoginGateway();
            yield return Wait.Until(() => reached.IsCompleted && (reached.Result || Clock.Real >= began + AttemptInterval));
            if (reached.Result)
                Game.IdentifyMessage = "accepted";
        }
        CloseHoldOn();
    }
}
