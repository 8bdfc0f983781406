namespace Willowgate;

/// <summary>The login's operations under the names by which other features and scripts call them.</summary>
public static partial class NetworkHelper
{
    /// <summary>The screen from which a request comes.</summary>
    public enum State { Login, RecentServer, ChoieServer, ChoieRole, CreateRole, GamePlay }

    /// <summary>A return to the login, or an automatic login, is under way.</summary>
    public static bool isReturnLogin
    {
        get => ClientSession.IsLeaving || ClientSession.IsAutomatic;
        set => ClientSession.IsLeaving = value;
    }

    static bool IsInWorld => GameStateMachine.instance.In(GameStateEnum.Game_Play);

    public static void OpenHoldOn() => MainThread.Post(WaitOverlay.Open);

    /// <summary>The overlay stays while the login flow holds it, and while there is no network.</summary>
    public static void CloseHoldOn() => MainThread.Post(static () =>
    {
        if (!WaitOverlay.IsHeld && IsConnect.NetAvailable)
            WaitOverlay.Close();
    });

    /// <summary>After a connection failure. With `auto`, a role in the world logs in again automatically.</summary>
    public static void ReturnLogin(bool auto, string errorMessage) => MainThread.Post(() =>
    {
        if (auto && IsInWorld)
            LoginFlow.LogInAgain();
        else
            LoginFlow.Leave(LoginGoal.LoginGateway, errorMessage.Length > 0 ? errorMessage : LoginFailures.ConnectionLost().Text);
    });

    public static void GatewayRepeatLogin(string errorMessage) => ReturnLogin(Game.MAutoLoginState, errorMessage);
    public static void RepeatLogin() => MainThread.Post(static () => LoginFlow.Leave(LoginGoal.LoginGateway, ""));
    public static void AfreshLogin(State state) => RepeatLogin();

    /// <summary>Back to the choice of servers. Where no game server is connected, only the screen changes.</summary>
    public static void RecentServer(State state)
    {
        if (state is State.GamePlay or State.ChoieRole)
            LoginFlow.Leave(LoginGoal.Servers, "");
        else if (state is State.Login or State.ChoieServer)
            GameStateMachine.instance.NextState(new GS_RecentServer());
    }

    /// <summary>Back to the choice of roles. Outside the world the list is known.</summary>
    public static void ChoiceRole(State state)
    {
        if (state == State.GamePlay)
            LoginFlow.ChangeRole();
        else if (state is State.RecentServer or State.CreateRole)
        {
            LoginFlow.TearDown(except: [ResetStep.Disconnect]);
            WinMain.OpenHeartBest();
            GameStateMachine.instance.NextState(new GS_ChoieRole());
        }
    }

    public static void NotReachable() => ILoginFlow.Current?.Unreachable();

    /// <summary>Without any network the game cannot go on. An empty message stands for the usual one.</summary>
    public static async void OpenNotReachable(string message)
    {
        await IStage.Current.Ask(message.Length > 0 ? message : Helpers.Language(902412), UIHelper.GetOkWord());
        IPlatformServices.Current.Quit();
    }

    public static async Task<bool> Login(string account, string password, Action<bool>? callback = null, int count = -1,
        object? userInfo = null) => Report(callback, await LoginFlow.To(LoginGoal.Servers, new(account, password)));

    public static async Task<bool> EnterGameServer(ServerData server, Action<bool>? callback = null, int count = 0) =>
        Report(callback, await LoginFlow.To(LoginGoal.Roles, new(Server: server)));

    /// <summary>The account in use, the same server and the same role.</summary>
    public static async Task<bool> AutoLogin(Action<bool>? handler = null) =>
        Report(handler, await (IsInWorld ? LoginFlow.LogInAgain() : LoginFlow.To(LoginGoal.World, new())));

    public static async void ConnectLoginGatewary(Action<bool>? callback) => Report(callback, await LoginFlow.ReachGateway());
    public static async void ConnectGameServer(Action<bool>? callback) => Report(callback, await LoginFlow.To(LoginGoal.Roles, new()));
    public static void GuestMode(string deviceUniqueIdentifier, Action<bool>? callback) => _ = LoginFlow.PlayAsGuest(callback);
    public static void Cancellation(string name, string password, Action<bool>? callback) =>
        _ = LoginFlow.DeleteAccount(name, password, callback);

    public static void Register(string name, string password, string safePassword, Action<bool>? callback) =>
        _ = LoginFlow.Register(name, password, safePassword, callback);

    /// <summary>The world stays until the text is answered.</summary>
    public static async void OpenTimeout()
    {
        await IStage.Current.Ask(Helpers.Language(902411), Helpers.Language(902413));
        RepeatLogin();
    }

    /// <summary>The connection has failed. It is restored while a key for that is held; else a text leads to the
    /// login. Neither argument is used.</summary>
    public static void OpenCommonHint(string text, bool b) => MainThread.Post(static () =>
    {
        if (!IsConnect.NetAvailable)
            return;
        if (IsInWorld && ChoiceRoleData.instance.useKey != ChoiceRoleData.NoKey)
            LoginFlow.Reconnect();
        else
            LoginFlow.Leave(LoginGoal.LoginGateway, LoginFailures.ConnectionLost().Text);
    });

    /// <summary>A text is shown, and the world stays until it is answered. Then a role in the world logs in again with `b`. Without it the
    /// text says whether a reconnect key is held, and the login screen follows.</summary>
    public static void OpenCommonHintReturnLogin(string text, bool b) => MainThread.Post(async () =>
    {
        if (!b)
            text = Helpers.Language(ChoiceRoleData.instance.useKey == ChoiceRoleData.NoKey ? 404023 : 404024);
        await IStage.Current.Ask(text, UIHelper.GetOkWord());
        if (b && IsInWorld)
            _ = LoginFlow.LogInAgain();
        else
            LoginFlow.Leave(LoginGoal.LoginGateway, "");
    });

    public static void CloseCommonHint(string text) => UIManager.instance.CloseUI<UICommonHint>();

    static bool Report(Action<bool>? callback, LoginOutcome outcome)
    {
        callback?.Invoke(outcome == LoginOutcome.Reached);
        return outcome == LoginOutcome.Reached;
    }
}
