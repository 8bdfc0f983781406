namespace Willowgate;

/// Where a climb leads.
public enum Goal { LoginGateway, Servers, Roles, World }

/// With which account, to which server, as which role. What is left out stays as it is.
public sealed record Target(string? Account = null, [property: NoScript] string? Password = null, ServerData? Server = null, long Role = 0);

public enum Outcome
{
    Reached,

    /// The player has been told why.
    Failed,

    /// Another climb has taken its place.
    Replaced,
}

/// The one way from nothing to the world: a ladder of requests. A climb begins at the lowest rung that does not hold any more.
/// It alone moves the player from screen to screen; what replies bring is stored by their handlers.
public static partial class Road
{
    const int Tries = 3;
    const float Breath = 1;

    /// `Start`: the rung that holds without any connection. `ComesBack`: the player has not asked for it, and any silence may be waited out.
    sealed record Climb(Goal Goal, Rung Start = Rung.Ground, bool IsQuiet = false, bool ComesBack = false)
    {
        public Task<Outcome> End { get; set; } = null!;
    }

    static Climb? s_climb;

    /// Counts all that sets out, so that whoever has been replaced meanwhile leaves the connection alone.
    static int s_journey;

    /// Somebody is on the way.
    public static bool IsClimbing => s_climb is not null;

    /// Climbs under the overlay; a refusal ends in a dialog. The same goal joins a climb that runs, another one replaces it.
    public static Task<Outcome> To(Goal goal, Target target)
    {
        if (s_climb is { } running && running.Goal == goal)
            return running.End;
        Take(target);
        return Begin(new(goal));
    }

    /// For the start, which tries again by itself and has a picture of its own.
    internal static Task<Outcome> ReachGateway() =>
        s_climb is { Goal: Goal.LoginGateway } running ? running.End : Begin(new(Goal.LoginGateway, IsQuiet: true));

    static Task<Outcome> Begin(Climb climb)
    {
        s_climb = climb;
        s_journey++;
        return climb.End = Run(climb);
    }

    static void Take(Target target)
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

    static async Task<Outcome> Run(Climb climb)
    {
        if (!climb.IsQuiet)
            Overlay.Hold();
        Failure? failure;
        try
        {
            failure = await TryAll(climb);
        }
        finally
        {
            if (!climb.IsQuiet)
                Overlay.Release();
        }
        if (s_climb != climb)
            return Outcome.Replaced;
        s_climb = null;
        if (failure is null)
        {
            Arrive(climb);
            return Outcome.Reached;
        }
        await Explain(climb, failure);
        return Outcome.Failed;
    }

    /// Silence on the way to a game server is met with patience; a refusal never is.
    static async Task<Failure?> TryAll(Climb climb)
    {
        Failure? first = null;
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
            await RoadClock.Pause(Breath);
            if (s_climb != climb)
                return failure;
        }
    }

    /// One try. What went wrong, and the last rung that held.
    static async Task<(Failure?, Rung)> Up(Climb climb)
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
            case Goal.Servers when state.In(GameStateEnum.Recent_Server):
                UILoginBroadcastEvent.instance.OnEvent(LoginBroadcast.RecentServer_Init);
                break;
            case Goal.Servers when state.In(GameStateEnum.Choice_Server):
                UILoginBroadcastEvent.instance.OnEvent(LoginBroadcast.ChoiceServer_Init);
                break;
            case Goal.Servers:
                state.NextState(ServerDataManager.instance.choiceServer is null ? new GS_ChoieServer() : new GS_RecentServer());
                break;
            case Goal.Roles when state.In(GameStateEnum.Choice_Role):
                WinMain.OpenHeartBest();
                UILoginBroadcastEvent.instance.OnEvent(LoginBroadcast.Choie_Init);
                break;
            case Goal.Roles:
                WinMain.OpenHeartBest();
                ShowRoles();
                break;
            case Goal.World:
                EnterWorld(climb.ComesBack);
                break;
        }
    }

    static void ShowRoles() =>
        GameStateMachine.instance.NextState(ChoiceRoleData.instance.Count > 0 ? new GS_ChoieRole() : new GS_CreateRole());

    /// A climb that the player does not see fails without a word; the next request begins a new one.
    static async Task Explain(Climb climb, Failure failure)
    {
        (Game.MAutoLogin, Game.MAutoLoginState) = (false, false);
        Login.isSkipLogin = false;
        if (failure.Code != 0)
            UIEventManager.instance.OnEvent(UIEventEnum.LoginFailed, failure.Code);
        if (!climb.IsQuiet)
            await Tell(failure);
        else if (climb.Goal == Goal.LoginGateway && !failure.IsSilence)
            await IStage.Current.Ask(failure.Text, UIHelper.GetOkWord());
    }

    /// The player reads that he must begin anew: nothing need be healed any more.
    static bool s_isOver;

    /// The dialog of a failure; its button leads on.
    internal static async Task Tell(Failure failure)
    {
        s_isOver = failure.Leaves;
        await IStage.Current.Ask(failure.Text, UIHelper.GetOkWord());
        s_isOver = false;
        if (failure.Leaves)
            ShowLogin();
    }
}
