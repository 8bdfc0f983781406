namespace Willowgate;

/// <summary>How far a login attempt goes.</summary>
public enum LoginGoal { LoginGateway, Servers, Roles, World }

/// <summary>The account, server and role to use. What is left out stays as it is. A script could compare one
/// with its guesses of the password.</summary>
[NoScript]
public sealed record LoginTarget(string? Account = null, [property: NoScript] string? Password = null, ServerData? Server = null,
    long Role = 0)
{
    /// <summary>A record's own text has the password.</summary>
    public override string ToString() => nameof(LoginTarget);
}

public enum LoginOutcome
{
    Reached,

    /// <summary>The player has been told why.</summary>
    Failed,

    /// <summary>Cancelled, or replaced by another attempt.</summary>
    Replaced,
}

/// <summary>The sequence of requests from no connection to a role in the world. An attempt starts at the first step that is not done. It
/// also opens the screen that follows; the message handlers only store what the replies bring.</summary>
public static partial class LoginFlow
{
    const int MaxTries = 3;
    const float RetryDelaySeconds = 1;

    sealed class Attempt(LoginGoal goal)
    {
        public LoginGoal Goal => goal;
        public LoginTarget Target { get; init; } = new();

        /// <summary>The step that counts as done while there is no connection.</summary>
        public LoginStep Start { get; init; }

        /// <summary>Runs in the background, without the overlay.</summary>
        public bool IsQuiet { get; init; }

        /// <summary>The automatic login after a lost connection.</summary>
        public bool IsAutomatic { get; init; }

        /// <summary>The game server has handed the role over.</summary>
        public bool IsHandOver { get; init; }

        /// <summary>Cancelled by whatever replaces the attempt.</summary>
        public CancellationToken Token { get; set; }

        public Task<LoginOutcome> Outcome { get; set; } = null!;
    }

    static Attempt? s_attempt;

    /// <summary>Cancelled when the dialog about refused attempts at the start may go.</summary>
    static CancellationTokenSource? s_refusal;

    public static bool IsRunning => s_attempt is not null;

    /// <summary>Runs the steps under the overlay; a failure ends in a dialog. A call with the goal and target
    /// of the running attempt joins it.</summary>
    public static Task<LoginOutcome> To(LoginGoal goal, LoginTarget target) =>
        s_attempt is { IsQuiet: false } running && running.Goal == goal && (target == running.Target || target == new LoginTarget())
            ? running.Outcome
            : Begin(new(goal) { Target = target });

    /// <summary>For the start-up, which retries by itself and has its own screen.</summary>
    internal static Task<LoginOutcome> ReachGateway() =>
        s_attempt is { Goal: LoginGoal.LoginGateway } running ? running.Outcome : Begin(new(LoginGoal.LoginGateway) { IsQuiet = true });

    /// <summary>Ends whatever is under way, with its requests and timers. The session goes on in the given state.</summary>
    internal static CancellationToken Cancel(SessionState next)
    {
        StopRunning();
        return ClientSession.Begin(next);
    }

    static void StopRunning()
    {
        // Replies do not name their request: a late one must not be taken for the answer to the next login.
        if (IsRunning && s_step < LoginStep.GameGateway)
            GatewayClient.Inst.Disconnect();
        s_attempt = null;
    }

    /// <summary>Returns to the state at start-up.</summary>
    internal static void Reset()
    {
        s_attempt = null;
        s_step = LoginStep.None;
        s_userId = 0;
        s_pendingRequests = 0;
        CloseRefusal();
        ClientSession.Begin(SessionState.Offline);
        WaitOverlay.Reset();
    }

    static Task<LoginOutcome> Begin(Attempt attempt)
    {
        StopRunning();
        attempt.Token = ClientSession.Begin(SessionState.LoggingIn, attempt.IsAutomatic || attempt.IsHandOver, attempt.IsHandOver);
        Apply(attempt.Target);
        s_attempt = attempt;
        return attempt.Outcome = Run(attempt);
    }

    static void Apply(LoginTarget target)
    {
        var login = LoginData.instance;
        if (target.Account is { } account)
        {
            // What a server has said of a role while none was playing does not belong to the next one.
            WorldReset.Run(ResetStep.Stores);
            WorldReset.Run(ResetStep.Role);
            (login.m_account, login.m_password) = (account, target.Password ?? "");
            // The connection to the login server serves the next account too.
            if (s_step is > LoginStep.LoginGateway and < LoginStep.GameGateway)
                s_step = LoginStep.LoginGateway;
        }
        if (target.Server is { } server)
            ServerDataManager.instance.choiceServer = server;
        if (target.Role != 0)
            ChoiceRoleData.instance.usePlayerId = target.Role;
    }

    static async Task<LoginOutcome> Run(Attempt attempt)
    {
        if (!attempt.IsQuiet)
            WaitOverlay.Hold();
        LoginFailure? failure;
        try
        {
            failure = await RunWithRetries(attempt);
        }
        finally
        {
            if (!attempt.IsQuiet)
                WaitOverlay.Release();
        }
        if (attempt.Token.IsCancellationRequested)
            return LoginOutcome.Replaced;
        s_attempt = null;
        if (failure is null)
        {
            CloseRefusal();
            ShowScreen(attempt);
            return LoginOutcome.Reached;
        }
        // A role that another server does not take goes back to its own.
        if (attempt.IsHandOver && GameStateMachine.instance.In(GameStateEnum.Game_Play))
            return await LogInAgain();
        await ReportFailure(attempt, failure);
        return LoginOutcome.Failed;
    }

    /// <summary>Time-outs on the way to a game server are retried; refusals are not.</summary>
    static async Task<LoginFailure?> RunWithRetries(Attempt attempt)
    {
        LoginFailure? first = null;
        for (int tries = 1; ; tries++)
        {
            var (failure, lastDone) = await RunSteps(attempt);
            if (failure is not { IsTimeout: true } || attempt.Token.IsCancellationRequested)
                return failure;
            first ??= failure;
            bool mayRetry = attempt.IsAutomatic || tries > 1 || attempt.Goal >= LoginGoal.Roles && lastDone < LoginStep.Roles;
            if (!mayRetry)
                return failure;
            if (tries == MaxTries)
                return attempt.IsAutomatic ? LoginFailures.ConnectionLost() : first;
            await LoginTimers.Delay(RetryDelaySeconds, attempt.Token);
        }
    }

    static async Task<(LoginFailure? Failure, LoginStep LastDone)> RunSteps(Attempt attempt)
    {
        var goal = s_lastSteps[(int)attempt.Goal];
        while (!attempt.Token.IsCancellationRequested)
        {
            var done = LastDoneStep(attempt);
            if (done >= goal)
                return (null, done);
            if (await RunStep(attempt, done + 1) is { } failure)
                return (failure, done);
            if (!attempt.Token.IsCancellationRequested)
                s_step = done + 1;
        }
        return (null, LoginStep.None);
    }

    /// <summary>Opens the screen of the goal, or refreshes it when it is open already.</summary>
    static void ShowScreen(Attempt attempt)
    {
        var state = GameStateMachine.instance;
        switch (attempt.Goal)
        {
            case LoginGoal.Servers when state.In(GameStateEnum.Recent_Server):
                UILoginBroadcastEvent.instance.OnEvent(LoginBroadcast.RecentServer_Init);
                break;
            case LoginGoal.Servers when state.In(GameStateEnum.Choice_Server):
                UILoginBroadcastEvent.instance.OnEvent(LoginBroadcast.ChoiceServer_Init);
                break;
            case LoginGoal.Servers when !attempt.IsQuiet:
                state.NextState(ServerDataManager.instance.choiceServer is null ? new GS_ChoieServer() : new GS_RecentServer());
                break;
            case LoginGoal.Roles when state.In(GameStateEnum.Choice_Role):
                WinMain.OpenHeartBest();
                UILoginBroadcastEvent.instance.OnEvent(LoginBroadcast.Choie_Init);
                break;
            // What the player has typed and chosen there stays.
            case LoginGoal.Roles when state.In(GameStateEnum.Create_Role):
                WinMain.OpenHeartBest();
                break;
            case LoginGoal.Roles:
                WinMain.OpenHeartBest();
                ShowRoles();
                break;
            case LoginGoal.World:
                EnterWorld(attempt.IsAutomatic);
                break;
        }
    }

    static void ShowRoles() =>
        GameStateMachine.instance.NextState(ChoiceRoleData.instance.Count > 0 ? new GS_ChoieRole() : new GS_CreateRole());

    /// <summary>A quiet attempt fails without a dialog, unless the start-up was refused; the
    /// player's next action starts a new one.</summary>
    static async Task ReportFailure(Attempt attempt, LoginFailure failure)
    {
        ClientSession.IsAutomatic = Login.isSkipLogin = false;
        RaiseFailed(failure);
        // The world has been torn down by now, so there is no screen to stay on.
        if (GameStateMachine.instance.In(GameStateEnum.Game_Play))
            failure = failure with { LeadsToLogin = true };
        if (!attempt.IsQuiet)
            await ShowFailure(failure);
        else if (attempt.Goal == LoginGoal.LoginGateway && !failure.IsTimeout)
            ShowRefusal(failure.Text);
    }

    static void RaiseFailed(LoginFailure failure)
    {
        // Its answer may still come: see `StopRunning`.
        if (failure.IsTimeout && s_step < LoginStep.GameGateway)
            GatewayClient.Inst.Disconnect();
        if (failure.Code != 0)
            UIEventManager.instance.OnEvent(UIEventEnum.LoginFailed, failure.Code);
    }

    /// <summary>The start-up tries again behind the dialog: there is one for all refused attempts, until one succeeds.</summary>
    static void ShowRefusal(string text)
    {
        if (s_refusal is not null)
            return;
        s_refusal = new();
        _ = IStage.Current.Ask(text, UIHelper.GetOkWord(), null, s_refusal.Token);
    }

    static void CloseRefusal()
    {
        s_refusal?.Cancel();
        s_refusal = null;
    }

    internal static async Task ShowFailure(LoginFailure failure)
    {
        if (failure.LeadsToLogin)
            ClientSession.IsLeaving = true;
        var attempt = ClientSession.Attempt;
        await IStage.Current.Ask(failure.Text, UIHelper.GetOkWord());
        if (failure.LeadsToLogin && !attempt.IsCancellationRequested)
            ShowLogin();
    }
}
