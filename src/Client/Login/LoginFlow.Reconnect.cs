namespace Willowgate;

/// <summary>What happens after a lost connection.</summary>
public static partial class LoginFlow
{
    const float ReconnectIntervalSeconds = 3, ReconnectLimitSeconds = 30;

    /// <summary>From a reconnect to the request for the recharge value.</summary>
    const float RechargeQueryDelaySeconds = 1.5f;

    /// <summary>The last step of a reconnect: true when the server answers the hero. Set by the hero's folder.</summary>
    internal static Func<CancellationToken, Task<bool>> Probe { get; set; } = static _ => Task.FromResult(true);

    /// <summary>The role is in the world and has its key for a reconnect.</summary>
    public static event Action? ReconnectKeyReceived;

    internal static void RaiseReconnectKeyReceived() => ReconnectKeyReceived?.Invoke();

    /// <summary>An accepted connection has ended unexpectedly. A running attempt or a pending request notices it by itself.</summary>
    internal static void OnLost()
    {
        bool isAwaited = IsRunning || s_pendingRequests > 0;
        Requests.CancelAll();
        if (isAwaited)
            return;
        if (ClientSession.State is SessionState.Playing or SessionState.Probing)
            Reconnect();
        else if (ClientSession.State == SessionState.LoggingIn)
            RenewScreen();
    }

    /// <summary>Connects again behind the screen on which the player chooses a server or a role.</summary>
    static void RenewScreen()
    {
        var screen = GameStateMachine.instance;
        if (screen.In(GameStateEnum.Recent_Server) || screen.In(GameStateEnum.Choice_Server))
            Begin(new(LoginGoal.Servers) { IsQuiet = true });
        else if (screen.In(GameStateEnum.Choice_Role) || screen.In(GameStateEnum.Create_Role))
            To(LoginGoal.Roles, new());
    }

    /// <summary>Tears the world down and logs in automatically with the same account, server and role.</summary>
    internal static Task<LoginOutcome> LogInAgain()
    {
        Cancel(SessionState.Leaving);
        TearDown(except: [ResetStep.Role]);
        return Begin(new(LoginGoal.World) { IsAutomatic = true });
    }

    /// <summary>Restores the connection while the world stays as it is; falls back on `LogInAgain`.</summary>
    internal static async void Reconnect()
    {
        var attempt = Cancel(SessionState.Reconnecting);
        bool isBack;
        WaitOverlay.Hold();
        try
        {
            isBack = await ConnectAgain(attempt) && await SendReconnectKey() && await IsAnswered(attempt);
        }
        finally
        {
            WaitOverlay.Release();
        }
        if (attempt.IsCancellationRequested)
            return;
        if (!isBack)
        {
            _ = LogInAgain();
            return;
        }
        ClientSession.State = SessionState.Playing;
        NetworkCheck.instance.OffLineTimeReset();
        UIEventManager.instance.OnEvent(UIEventEnum.Reconnected);
        SentRequests.AskAgain();
        await LoginTimers.Delay(RechargeQueryDelaySeconds, attempt);
        if (!attempt.IsCancellationRequested)
            GatewayClient.Inst.Send(new c2gs_get_rushval());
    }

    static async Task<bool> ConnectAgain(CancellationToken attempt)
    {
        if (ChoiceRoleData.instance.useKey == ChoiceRoleData.NoKey)
            return false;
        double end = Clock.Real + ReconnectLimitSeconds;
        while (!attempt.IsCancellationRequested && Clock.Real < end)
        {
            double began = Clock.Real;
            var failure = await Connect(GameServer, lookupTries: 1);
            if (failure is not { IsTimeout: true })
                return failure is null;
            await LoginTimers.Delay((float)Math.Max(began + ReconnectIntervalSeconds - Clock.Real, 0.1), attempt);
        }
        return false;
    }

    static async Task<bool> IsAnswered(CancellationToken attempt)
    {
        if (attempt.IsCancellationRequested)
            return false;
        s_step = LoginStep.World;
        ClientSession.State = SessionState.Probing;
        return await Probe(attempt);
    }

    static async Task<bool> SendReconnectKey()
    {
        if (!GatewayClient.Inst.IsAccepted)
            return false;
        var roles = ChoiceRoleData.instance;
        var request = new c2gs_reconnect { player_id = roles.usePlayerId, key = roles.useKey };
        roles.useKey = ChoiceRoleData.NoKey;
        return await Ask<gs2c_reconnect>(request) is { ret_code: 0 };
    }
}
