using System.Collections;

namespace Willowgate;

/// <summary>The way from the first frame to the login screen: one list of steps, in their order.</summary>
public partial class WinMain
{
    const string PrivacyKey = "AndroidAgreement", InstallKey = "installResult";

    /// <summary>Seconds between attempts to reach the gateway.</summary>
    const double AttemptInterval = 3;

    /// <summary>Seconds until the player is told that the gateway is slow to reach.</summary>
    const float OverlaySeconds = 6;

    /// <summary>Seconds after which the player is asked what to do about a step that does not end.</summary>
    const double StepSeconds = 30;

    /// <summary>A step that fails, or takes longer than its limit, asks the player whether to try again. When one without `MayRetry`
    /// returns false, it has asked him itself, and the game ends. `IsOver` may hold a step up after its work is done.</summary>
    sealed record StartStep(Func<Task<bool>> Do)
    {
        public float Progress { get; init; }
        public string Caption { get; init; } = "";
        public bool MayRetry { get; init; }
        public double LimitSeconds { get; init; } = double.PositiveInfinity;
        public Func<bool> IsOver { get; init; } = static () => true;
    }

    TaskCompletionSource<bool>? _privacy;
    SceneChange? _loginScene;

    /// <summary>Shows the privacy page; true when the player accepts it. Set by Login.</summary>
    public static Func<Task<bool>> AskPrivacy { get; set; } = static () => Done;

    /// <summary>Game servers are behind gateways that are looked up; else the login server sends their addresses.</summary>
    public static bool IsOpenSWG { get; [NoScript] set; } = true;

    static Task<bool> Done => Task.FromResult(true);

    StartStep[] Steps =>
    [
        new(ShowSplash),
        new(AskAboutStorage),
        new(AskAboutPrivacy),
        new(ReadRunMode),
        new(ServerConfig.Load),
        new(UpdateResources) { MayRetry = true },
        new(BeginGame) { IsOver = static () => GameStateMachine.instance.In(GameStateEnum.Init) },
        new(PrepareResources) { Progress = 0.1f, Caption = "初始化系统资源", MayRetry = true, LimitSeconds = StepSeconds },
        new(ReadTables) { Progress = 0.2f, Caption = "读取表格配置", MayRetry = true },
        new(ReadSavedData) { Progress = 0.5f, Caption = "读取本地存储数据", MayRetry = true },
        new(FindNetwork) { Progress = 0.6f, Caption = "检查网络状态" },
        new(LoadLoginScene)
        {
            Progress = 1, Caption = "数据初始化完成",
            IsOver = () => _loginScene is null or { Done: true } && (Game.IdentifyMessage.Length > 0 || ILoginFlow.Current is null),
        },
    ];

    /// <summary>The privacy page was accepted: start-up continues.</summary>
    public void Init() => _privacy?.TrySetResult(true);

    IEnumerator Begin()
    {
        foreach (var step in Steps)
        {
            if (step.Caption.Length > 0)
                UISplash.Current?.SetPre(step.Progress, step.Caption);
            for (bool isDone = false; !isDone;)
            {
                var work = Attempt(step.Do);
                using var end = new CancellationTokenSource();
                Task<bool>? question = null;
                double limit = Clock.Real + step.LimitSeconds;
                while (question is not { IsCompleted: true, Result: true })
                {
                    yield return null;
                    isDone = work is { IsCompletedSuccessfully: true, Result: true } && step.IsOver();
                    if (isDone)
                        break;
                    bool isRefused = work is { IsCompletedSuccessfully: true, Result: false };
                    if (question is { IsCompleted: true } || (isRefused && !step.MayRetry))
                    {
                        IPlatformServices.Current.Quit();
                        yield break;
                    }
                    if (question is null && (isRefused || work.IsFaulted || Clock.Real > limit))
                        question = AskToRetryResources(work, end.Token);
                }
                // A question about a step that has ended after all goes by itself.
                end.Cancel();
            }
        }
        UISplash.Remove();
        GameStateMachine.instance.NextState(new GS_Login());
    }

    /// <summary>Also what a step throws at once is a failure.</summary>
    static async Task<bool> Attempt(Func<Task<bool>> step) => await step();

    static async Task<bool> ShowSplash()
    {
        await UISplash.Appear();
        return true;
    }

    static Task<bool> AskAboutStorage() => Files.CanSave ? Done
        : IStage.Current.Ask("无法读写游戏数据目录，本次的账号和设置不会被保存。是否继续？", Helpers.Language(70002), Helpers.Language(70001));

    async Task<bool> AskAboutPrivacy()
    {
        if (Prefs.Text(PrivacyKey) is not ("" or "false"))
            return true;
        _privacy = new(TaskCreationOptions.RunContinuationsAsynchronously);
        Accept(AskPrivacy());
        bool isAccepted = await _privacy.Task;
        if (isAccepted)
            Prefs.Set(PrivacyKey, "true");
        return isAccepted;
    }

    async void Accept(Task<bool> answer) => _privacy!.TrySetResult(await answer);

    static Task<bool> ReadRunMode()
    {
        if (Files.Exists(Define.ModeFilePath) && Files.Read(Define.ModeFilePath) is { } mode)
            Define.ModeType = System.Text.Encoding.UTF8.GetString(mode);
        DebugHelper.m_debug = DebugHelper.m_showInWindow = Define.ModeType != "Release";
        GatewayClient.LogsMessages |= Define.ModeType == "Dev";
        UIEventManager.instance.OnEvent(UIEventEnum.RunModeKnown);
        return Done;
    }

    static async Task<bool> UpdateResources()
    {
        ReportInstallation();
        if (IHotUpdate.Current is { } update)
            await update.Run();
        return true;
    }

    static Task<bool> BeginGame()
    {
        GameStart.instance.StartGame();
        return Done;
    }

    static Task<bool> PrepareResources() => IHotUpdate.Current?.Prepare() ?? Done;

    /// <summary>Read once already, for the texts of the steps before; an update may have brought others.</summary>
    static Task<bool> ReadTables()
    {
        if (IHotUpdate.Current is not null)
            Configure.LoadConfigure();
        return Done;
    }

    static Task<bool> ReadSavedData()
    {
        LocallySaveFile.instance.Load();
        return Done;
    }

    /// <summary>Tells the player that there is no network, until there is one.</summary>
    static async Task<bool> FindNetwork()
    {
        while (!IsConnect.CanReach(Define.LoginGateCenterUrl))
            await IStage.Current.Ask(Helpers.Language(20034), Helpers.Language(70001));
        return true;
    }

    Task<bool> LoadLoginScene()
    {
        Game.OpenLoginNum = 0;
        // It opens with the login screen.
        IStage.Current.ReadAhead("UIMessageNew");
        _loginScene = IScenes.Current.Load(SceneType.Login);
        return Done;
    }

    internal static Task<bool> AskToRetryResources(Task? failed = null, CancellationToken answered = default)
    {
        if (failed?.Exception is { } error)
            Log.Exception(error.GetBaseException());
        return IStage.Current.Ask("游戏资源获取失败无法进入游戏，是否重新获取？", Helpers.Language(70002), Helpers.Language(70001), answered);
    }

    /// <summary>Once for each installation.</summary>
    static void ReportInstallation()
    {
        if (Prefs.Int(InstallKey) > 0)
            return;
        IPlatformServices.Current.Report("installed");
        Prefs.Set(InstallKey, 1);
    }

    /// <summary>Starts the game once the resources are ready.</summary>
    internal void Inite()
    {
        _game = new Game();
        Run(ReachGateway());
        LuaComponent.instance.Restart();
    }

    /// <summary>One attempt at a time: the next begins when the last has ended.</summary>
    IEnumerator ReachGateway()
    {
        var overlay = After(OverlaySeconds, OpenHoldOn, real: true);
        while (Game.IdentifyMessage.Length == 0 && ILoginFlow.Current is { } login)
        {
            double began = Clock.Real;
            var reached = login.ReachLoginGateway();
            yield return Wait.Until(() => reached.IsCompleted && (reached.Result || Clock.Real >= began + AttemptInterval));
            if (reached.Result)
                Game.IdentifyMessage = "accepted";
        }
        overlay.Cancel();
        CloseHoldOn();
    }
}
