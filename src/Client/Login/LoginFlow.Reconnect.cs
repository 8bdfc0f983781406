namespace Willowgate;

/// What happens after a lost connection.
public static partial class LoginFlow
{
    const float ReconnectIntervalSeconds = 3, ReconnectLimitSeconds = 30;

    /// From a reconnect to the request for the recharge value.
    const float RechargeQueryDelaySeconds = 1.5f;

    static bool s_isReconnecting;

    /// The connection is restored, and the server has resumed the role's session.
    public static event Action? Reconnected;

    /// The role is in the world and has its key for a reconnect.
    public static event Action? ReconnectKeyReceived;

    internal static void RaiseReconnectKeyReceived() => ReconnectKeyReceived?.Invoke();

    /// An accepted connection has ended unexpectedly.
    internal static void OnLost()
    {
        bool hadPendingRequest = s_pendingRequests > 0;
        Requests.CancelAll();
        if (Game.IsSystemReturnLogin || IsRunning || s_isReconnecting || hadPendingRequest || s_isShowingFatalFailure)
            return;
        var state = GameStateMachine.instance;
        if (state.In(GameStateEnum.Recent_Server) || state.In(GameStateEnum.Choice_Server))
            Begin(new(LoginGoal.Servers) { IsQuiet = true });
        else if (state.In(GameStateEnum.Choice_Role) || state.In(GameStateEnum.Create_Role))
            To(LoginGoal.Roles, new());
        else if (state.In(GameStateEnum.Game_Play))
            Reconnect();
    }

    /// Tears the world down and logs in automatically with the same account, server and role.
    internal static Task<LoginOutcome> LogInAgain()
    {
        Cancel();
        TearDown(except: [ResetStep.Role]);
        Game.MAutoLogin = Game.MAutoLoginState = true;
        return Begin(new(LoginGoal.World) { IsAutomatic = true });
    }

    /// Restores the connection while the world stays as it is; falls back on `LogInAgain`.
    static async void Reconnect()
    {
        Cancel();
        int generation = s_generation;
        s_isReconnecting = true;
        bool isBack;
        WaitOverlay.Hold();
        try
        {
            isBack = await ConnectAgain(generation) && await SendReconnectKey();
        }
        finally
        {
            WaitOverlay.Release();
        }
        if (generation != s_generation)
            return;
        s_isReconnecting = false;
        if (!isBack)
        {
            _ = LogInAgain();
            return;
        }
        s_step = LoginStep.World;
        Reconnected?.Invoke();
        await LoginTimers.Delay(RechargeQueryDelaySeconds);
        if (generation == s_generation)
            GatewayClient.Inst.Send(new c2gs_get_rushval());
    }

    static async Task<bool> ConnectAgain(int generation)
    {
        if (ChoiceRoleData.instance.useKey == ChoiceRoleData.NoKey)
            return false;
        double end = Clock.Real + ReconnectLimitSeconds;
        while (generation == s_generation && Clock.Real < end)
        {
            double began = Clock.Real;
            var failure = await Connect(GameServer, lookupTries: 1);
            if (failure is not { IsTimeout: true } || generation != s_generation)
                return failure is null;
            await LoginTimers.Delay((float)Math.Max(began + ReconnectIntervalSeconds - Clock.Real, 0.1));
        }
        return false;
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
