using Willowgate.PracticeServer;

namespace Willowgate.Driving;

/// <summary>Starting the client and getting into the world.</summary>
public partial class Driver
{
    const string Password = "player01";

    int _account = 1;
    bool _isLaunched;

    /// <summary>The hero, once a role has entered.</summary>
    public static MainCharacterController Hero =>
        MainCharacter.instance.Live()?.controller ?? throw new DriverException("There is no hero.");

    /// <summary>The hero stands on a map, and the server answers him.</summary>
    public static bool IsInWorld =>
        ClientSession.State == SessionState.Playing && MainCharacter.instance.Live() is not null && !SceneHelper.bIsChangeScene;

    /// <summary>Starts the client as a player's first start would: splash, privacy page, login screen.</summary>
    public void Launch()
    {
        if (_isLaunched)
            return;
        _isLaunched = true;
        Program.Begin();
        // The heartbeat thread would send at moments that differ from run to run.
        if (Clock.ByHand)
            SceneObject.Find("Start")?.Get<MainSendHeart>()?.DestroyNow();
    }

    /// <summary>Enters the world as that sample role, without any click. A role that is already playing
    /// leaves through role selection first.</summary>
    public void Enter(SampleRole role = SampleRole.Warrior)
    {
        if (GameStateMachine.instance.In(GameStateEnum.Game_Play))
            LoginFlow.ChangeRole();
        else if (!GameStateMachine.instance.In(GameStateEnum.Choice_Role))
            LogIn();
        Until(() => GameStateMachine.instance.In(GameStateEnum.Choice_Role), what: "the choice of roles");
        Reach(LoginGoal.World, new(Role: ChoiceRoleData.instance.Get((int)role)!.m_msg.player_id));
        Until(() => SceneHelper.bIsChangeScene || MainCharacter.instance.Live() is not null, what: "the first map");
        Until(() => !SceneHelper.bIsChangeScene, 60, "the hero on the map");
        Settle();
    }

    /// <summary>From anywhere to the login screen; the next `Enter` takes a new account, whose sample roles are untouched.</summary>
    public void LogOut()
    {
        _account++;
        LoginFlow.ShowLogin();
        Until(() => GameStateMachine.instance.In(GameStateEnum.Login) && IsOpen<UILogin>(), what: "the login screen");
    }

    /// <summary>Starts the client if need be, with the agreements accepted.</summary>
    public void GoToLoginScreen()
    {
        Prefs.Set("AndroidAgreement", "true");
        Prefs.Set("curAgreementToggle", "true");
        Launch();
        Until(() => IsOpen<UILogin>() && UIManager.instance.GetUI<UILogin>()!.m_setOver, 60, "the login screen");
    }

    /// <summary>From the login screen to the screen of the server.</summary>
    public void GoToServers() => Reach(LoginGoal.Servers, new($"player{_account:00}", Password));

    /// <summary>From there to the choice of roles.</summary>
    public void GoToRoles()
    {
        var servers = ServerDataManager.instance.servers.Values.SelectMany(area => area);
        Reach(LoginGoal.Roles, new(Server: servers.Single(server => server.id == SampleRoles.Server)));
    }

    void LogIn()
    {
        GoToLoginScreen();
        GoToServers();
        GoToRoles();
    }

    void Reach(LoginGoal goal, LoginTarget target)
    {
        var outcome = LoginFlow.To(goal, target);
        Until(() => outcome.IsCompleted, 60, $"login as far as {goal}");
        if (outcome.Result != LoginOutcome.Reached)
            throw Failure($"The login did not reach {goal}.");
    }
}
