namespace Willowgate;

/// Makes everything ready for the login screen: one step per frame, each shown on the splash.
public sealed class GS_Init : GameState
{
    /// Seconds after which the player is asked what to do about a step that does not end.
    const double StepTimeoutSeconds = 30;

    readonly (float Progress, string Caption, Func<Task<bool>> Do)[] _steps;
    int _step;
    Task<bool>? _running;
    double _began;
    bool _isAsking;

    public GS_Init() : base(Init) => _steps =
    [
        (0.1f, "初始化系统资源", PrepareResources),
        (0.2f, "读取表格配置", ReadTables),
        (0.5f, "读取本地存储数据", ReadSavedData),
        (0.6f, "检查网络状态", FindNetwork),
        (1, "数据初始化完成", PrepareLogin),
    ];

    public override void Enter(GameStateData data)
    {
        base.Enter(data);
        if (Camera.Main is { } camera)
            camera.Owner.Active = false;
        UISplash.Show();
        UISplash.Current?.SetPre(0, "初始化模块");
    }

    public override void Update(GameStateData data)
    {
        if (_running is not { } running)
            Begin(0);
        else if (running is not { IsCompletedSuccessfully: true, Result: true })
        {
            if (running.IsCompleted || Clock.Real > _began + StepTimeoutSeconds)
                AskToTryAgain(running);
        }
        else if (_step + 1 < _steps.Length)
            Begin(_step + 1);
        else if (LoadingScene is null or { Done: true } && (Game.IdentifyMessage.Length > 0 || ILoginFlow.Current is null))
        {
            UISplash.Remove();
            Next(new GS_Login());
        }
    }

    /// Tells the player if the network is gone.
    public override void Release(GameStateData data) => NetworkCheck.instance.InternetReachability();

    void Begin(int step)
    {
        (_step, _began) = (step, Clock.Real);
        var (progress, caption, work) = _steps[step];
        UISplash.Current?.SetPre(progress, caption);
        _running = work();
    }

    /// A step has failed, or has timed out.
    async void AskToTryAgain(Task<bool> failed)
    {
        if (_isAsking)
            return;
        _isAsking = true;
        if (failed.Exception is { } error)
            Log.Exception(error);
        bool again = await WinMain.AskToRetryResources();
        _isAsking = false;
        if (!again)
            IPlatformServices.Current.Quit();
        else if (_running == failed)
            Begin(_step);
    }

    static Task<bool> PrepareResources() => IHotUpdate.Current?.Prepare() ?? Done;

    static Task<bool> ReadTables()
    {
        Configure.LoadConfigure();
        return Done;
    }

    static Task<bool> ReadSavedData()
    {
        LocallySaveFile.instance.Load();
        return Done;
    }

    /// Checks for a network, for as long as the player chooses to retry.
    static async Task<bool> FindNetwork()
    {
        bool isLocal = Uri.TryCreate(Define.LoginGateCenterUrl, UriKind.Absolute, out var lookup) && lookup.IsLoopback;
        while (!isLocal && !IsConnect.NetAvailable)
            await IStage.Current.Ask(Helpers.Language(20034), Helpers.Language(70001));
        return true;
    }

    Task<bool> PrepareLogin()
    {
        Game.OpenLoginNum = 0;
        Preload(SceneType.Login);
        return Done;
    }

    static Task<bool> Done => System.Threading.Tasks.Task.FromResult(true);
}
