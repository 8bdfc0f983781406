namespace Willowgate;

/// The login's operations under the names by which other features and scripts call them.
public static partial class NetworkHelper
{
    /// The screen from which a request comes.
    public enum State { Login, RecentServer, ChoieServer, ChoieRole, CreateRole, GamePlay }

    /// A return to the login is under way.
    public static bool isReturnLogin;

    public static void OpenHoldOn() => MainThread.Post(WaitOverlay.Open);

    /// Leaves the overlay to those on the road who still wait. Without a network it stays: there is nothing to do below it.
    public static void CloseHoldOn() => MainThread.Post(static () =>
    {
        if (!WaitOverlay.IsHeld && IsConnect.NetAvailable)
            WaitOverlay.Close();
    });

    /// Something has gone wrong with the connection. With `auto` a role in the world comes back by itself.
    public static void ReturnLogin(bool auto, string errorMessage) => MainThread.Post(() =>
    {
        (isReturnLogin, Game.AutoLoginReconnect) = (true, auto);
        if (auto && GameStateMachine.instance.In(GameStateEnum.Game_Play))
            LoginFlow.LogInAgain();
        else
            LoginFlow.Leave(LoginGoal.LoginGateway, errorMessage.Length > 0 ? errorMessage : Helpers.Language(LoginFlow.ConnectionLostText));
    });

    public static void GatewayRepeatLogin(string errorMessage) => ReturnLogin(Game.MAutoLoginState, errorMessage);
    public static void RepeatLogin() => MainThread.Post(static () => LoginFlow.Leave(LoginGoal.LoginGateway, ""));
    public static void AfreshLogin(State state) => RepeatLogin();

    /// Back to the choice of servers, or of roles.
    public static void RecentServer(State state) => LoginFlow.Leave(LoginGoal.Servers, "");
    public static void ChoiceRole(State state) => LoginFlow.ChangeRole();

    public static void NotReachable() => ILoginFlow.Current?.Unreachable();

    public static async Task<bool> Login(string account, string password, Action<bool>? callback = null, int count = -1) =>
        Tell(callback, await LoginFlow.To(LoginGoal.Servers, new(account, password)));

    public static async Task<bool> EnterGameServer(ServerData server, Action<bool>? callback = null, int count = 0) =>
        Tell(callback, await LoginFlow.To(LoginGoal.Roles, new(Server: server)));

    /// The account in use, the same server and the same role.
    public static async Task<bool> AutoLogin(Action<bool>? handler = null) => Tell(handler, await LoginFlow.To(LoginGoal.World, new()));

    public static async void ConnectLoginGatewary(Action<bool>? callback) => Tell(callback, await LoginFlow.ReachGateway());
    public static async void ConnectGameServer(Action<bool>? callback) => Tell(callback, await LoginFlow.To(LoginGoal.Roles, new()));
    public static void GuestMode(string deviceUniqueIdentifier, Action<bool>? callback) => _ = LoginFlow.PlayAsGuest();
    public static void Register(string name, string password, string safePassword, Action<bool>? callback) =>
        _ = LoginFlow.Register(name, password, safePassword);
    public static void Cancellation(string name, string password, Action<bool>? callback) => _ = LoginFlow.DeleteAccount(name, password);

    public static void OpenTimeout() => LoginFlow.Leave(LoginGoal.LoginGateway, Helpers.Language(902411));
    public static void OpenCommonHint(string text, bool b) => ReturnLogin(true, text);

    /// Without `b` the player reads whether the server may still know him.
    public static void OpenCommonHintReturnLogin(string text, bool b) =>
        ReturnLogin(b, b ? text : Helpers.Language(ChoiceRoleData.instance.useKey == ChoiceRoleData.NoKey ? 404023 : 404024));

    public static void CloseCommonHint(string text) => UIManager.instance.CloseUI<UICommonHint>();

    static bool Tell(Action<bool>? callback, LoginOutcome outcome)
    {
        callback?.Invoke(outcome == LoginOutcome.Reached);
        return outcome == LoginOutcome.Reached;
    }
}
