namespace Willowgate;

/// Where a climb leads.
public enum LoginGoal { LoginGateway, Servers, Roles, World }

/// With which account, to which server, as which role. What is left out stays as it is.
public sealed record LoginTarget(string? Account = null, [property: NoScript] string? Password = null, ServerData? Server = null, long Role = 0);

public enum LoginOutcome
{
    Reached,

    /// The player has been told why.
    Failed,

    /// Another climb has taken its place.
    Replaced,
}

/// The one way from nothing to the world: a ladder of requests. A climb begins at the lowest rung that does not hold any more.
/// It alone moves the player from screen to screen; what replies bring is stored by their handlers.
public static partial class LoginFlow
{
    const int Tries = 3;
    const float Breath = 1;

    /// `Start`: the rung that holds without any connection. `ComesBack`: the player has not asked for it, and any silence may be waited out.
    sealed record Climb(LoginGoal Goal, Rung Start = Rung.Ground, bool IsQuiet = false, bool ComesBack = false)
    {
        public Task<LoginOutcome> End { get; set; } = null!;
    }

    static Climb? s_climb;

    /// Counts all that sets out, so that whoever has been replaced meanwhile leaves the connection alone.
    static int s_journey;

    /// Somebody is on the way.
    public static bool IsRunning => s_climb is not null;

    /// Climbs under the overlay; a refusal ends in a dialog. The same goal joins a climb that runs, another one replaces it.
    public static Task<LoginOutcome> To(LoginGoal goal, LoginTarget target)
    {
        if (s_climb is { } running && running.Goal == goal)
            return running.End;
        Take(target);
        return Begin(new(goal));
    }

    /// For the start, which tries again by itself and has a picture of its own.
    internal static Task<LoginOutcome> ReachGateway() =>
        s_climb is { Goal: LoginGoal.LoginGateway } running ? running.End : Begin(new(LoginGoal.LoginGateway, IsQuiet: true));

    static Task<LoginOutcome> Begin(Climb climb)
    {
        s_climb = climb;
        s_journey++;
        return climb.End = Run(climb);
    }

    static void Take(LoginTarget target)
    {
        var login = LoginData.instance;
        if (target.Account is { } account)
        {
            (login.m_account, login.m_password) = (account, target.Password ?? "");
            // Another login on the same connection.
            if (s_rung is > Rung.LoginGateway and < Rung.GameGateway)
                s_rung = Rung.LoginGateway;
        }
        if (target.Server is { } server)
            ServerDataManager.instance.choiceServer = server;
        if (target.Role != 0)
            ChoiceRoleData.instance.usePlayerId = target.Role;
    }

    static async Task<LoginOutcome> Run(Climb climb)
    {
        if (!climb.IsQuiet)
            WaitOverlay.Hold();
        LoginFailure? failure;
        try
        {
            failure = await TryAll(climb);
        }
        finally
        {
            if (!climb.IsQuiet)
                WaitOverlay.Release();
        }
        if (s_climb != climb)
            return LoginOutcome.Replaced;
        s_climb = null;
        if (failure is null)
        {
            Arrive(climb);
            return LoginOutcome.Reached;
        }
        await Explain(climb, failure);
        return LoginOutcome.Failed;
    }

    /// Silence on the way to a game server is met with patience; a refusal never is.
    static async Task<LoginFailure?> TryAll(Climb climb)
    {
        LoginFailure? first = null;
        for (int attempt = 1; ; attempt++)
        {
            var (failure, at) = await Up(climb);
            if (failure is not { IsSilence: true } || s_climb != climb)
                return failure;
            first ??= failure;
            bool mayTryAgain = climb.ComesBack || attempt > 1 || at is >= Rung.List and < Rung.Roles;
            if (!mayTryAgain)
                return failure;
            if (attempt == Tries)
                return climb.ComesBack ? new(Helpers.Language(ConnectionLostText), true, true) : first;
            await LoginTimers.Delay(Breath);
            if (s_climb != climb)
                return failure;
        }
    }

    /// One try. What went wrong, and the last rung that held.
    static async Task<(LoginFailure?, Rung)> Up(Climb climb)
    {
        var top = s_tops[(int)climb.Goal];
        while (s_climb == climb)
        {
            var here = Standing(climb);
            if (here >= top)
                return (null, here);
            if (await Step(climb, here) is { } failure)
                return (failure, here);
        }
        return (null, Rung.Ground);
    }

    /// The player sees where the climb has led. Whoever is there already only sees what is new.
    static void Arrive(Climb climb)
    {
        var state = GameStateMachine.instance;
        switch (climb.Goal)
        {
            case LoginGoal.Servers when state.In(GameStateEnum.Recent_Server):
                UILoginBroadcastEvent.instance.OnEvent(LoginBroadcast.RecentServer_Init);
                break;
            case LoginGoal.Servers when state.In(GameStateEnum.Choice_Server):
                UILoginBroadcastEvent.instance.OnEvent(LoginBroadcast.ChoiceServer_Init);
                break;
            case LoginGoal.Servers:
                state.NextState(ServerDataManager.instance.choiceServer is null ? new GS_ChoieServer() : new GS_RecentServer());
                break;
            case LoginGoal.Roles when state.In(GameStateEnum.Choice_Role):
                WinMain.OpenHeartBest();
                UILoginBroadcastEvent.instance.OnEvent(LoginBroadcast.Choie_Init);
                break;
            case LoginGoal.Roles:
                WinMain.OpenHeartBest();
                ShowRoles();
                break;
            case LoginGoal.World:
                EnterWorld(climb.ComesBack);
                break;
        }
    }

    static void ShowRoles() =>
        GameStateMachine.instance.NextState(ChoiceRoleData.instance.Count > 0 ? new GS_ChoieRole() : new GS_CreateRole());

    /// A climb that the player does not see fails without a word; the next request begins a new one.
    static async Task Explain(Climb climb, LoginFailure failure)
    {
        (Game.MAutoLogin, Game.MAutoLoginState) = (false, false);
        Login.isSkipLogin = false;
        if (failure.Code != 0)
            UIEventManager.instance.OnEvent(UIEventEnum.LoginFailed, failure.Code);
        if (!climb.IsQuiet)
            await Tell(failure);
        else if (climb.Goal == LoginGoal.LoginGateway && !failure.IsSilence)
            await IStage.Current.Ask(failure.Text, UIHelper.GetOkWord());
    }

    /// The player reads that he must begin anew: nothing need be healed any more.
    static bool s_isOver;

    /// The dialog of a failure; its button leads on.
    internal static async Task Tell(LoginFailure failure)
    {
        s_isOver = failure.Leaves;
        await IStage.Current.Ask(failure.Text, UIHelper.GetOkWord());
        s_isOver = false;
        if (failure.Leaves)
            ShowLogin();
    }
}
