using System.Collections;

namespace Willowgate;

/// From the first picture to the login screen.
public partial class WinMain
{
    const string PrivacyKey = "AndroidAgreement", InstallKey = "installResult";

    /// Seconds from one attempt at the gateway to the next, and the attempt from which the player sees that it takes time.
    const double AttemptInterval = 3;
    const int OverlayFrom = 3;

    bool _isPrivacyAccepted;

    /// Shows the privacy page; true when the player accepts it. The login has it.
    public static Func<Task<bool>> AskPrivacy { get; set; } = static () => System.Threading.Tasks.Task.FromResult(true);

    /// Game servers lie behind gateways that are looked up; else the login server tells their addresses.
    public static bool IsOpenSWG { get; set; } = true;

    /// The privacy page was accepted: the start goes on.
    public void Init() => _isPrivacyAccepted = true;

    IEnumerator Begin()
    {
        var splash = UISplash.Appear();
        yield return Wait.Until(() => splash.IsCompleted);
        if (Prefs.Text(PrivacyKey) is "" or "false")
        {
            Accept(AskPrivacy());
            yield return Wait.Until(() => _isPrivacyAccepted);
            Prefs.Set(PrivacyKey, "true");
        }
        if (Files.Exists(Define.ModeFilePath) && Files.Read(Define.ModeFilePath) is { } mode)
            Define.ModeType = System.Text.Encoding.UTF8.GetString(mode);

        var config = ServerConfig.Load();
        yield return Wait.Until(() => config.IsCompleted);
        if (!config.Result)
        {
            IPlatformServices.Current.Quit();
            yield break;
        }
        ReportInstallation();
        if (IHotUpdate.Current is { } update)
        {
            var run = update.Run();
            yield return Wait.Until(() => run.IsCompleted);
        }
        GameStart.instance.StartGame();
    }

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

    /// The resources are there: the game itself begins.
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
