namespace Willowgate.Tests.Login;

/// The whole game from its start on, played by a person who sees texts and presses buttons. Maps alone are left out.
public abstract class LoginTestBase : WithServer
{
    protected const string Account = "luguiyun1", Password = "geheim1234";
    protected const int Free = 2, Fresh = 7;

    /// At the login screen, or before the first frame.
    protected LoginTestBase(bool startsAtLogin = true)
    {
        Prefs.Set("AndroidAgreement", "true");
        Prefs.Set("curAgreementToggle", "true");
        Define.serverConfigUrlList = [Server.Address + "/Config/{0}/{1}/{2}/ServerConfig.json"];
        Program.Begin();
        IScenes.Current = new NoScenes();
        if (!startsAtLogin)
            return;
        Until(() => At(GameStateEnum.Login) && Sees<UILogin>(), pace: 0.02);
        Close<UINotice>();
    }

    protected static bool At(GameStateEnum state) =>
        GameStateMachine.instance.m_curState?.KindOf(state) == true && GameStateMachine.instance.m_nextState is null;

    protected static bool Sees<T>() where T : class, IUIPanel => UIManager.instance.GetUI<T>()?.GetSceneObject().ActiveInScene == true;

    protected static bool IsCovered => Sees<UIHoldOn>() || Sees<UINetworkTimeout>();

    /// What the dialog says, or "".
    protected static string Dialog => Sees<UICommonHint>() ? Hint.Current.Text : "";

    protected static string Text(int id, int? code = null) => Helpers.Language(id) + (code is null ? "" : $"({code})");

    /// A button of a window, touched where a person would touch it.
    protected void Press<T>(string path) where T : class, IUIPanel
    {
        Until(Sees<T>);
        SceneObject? button = null;
        Until(() => (button = UIManager.instance.GetUI<T>()!.GetSceneObject().Child(0)?.Child(path)) is not null);
        Until(() => Fake.Click(button!));
        App.Step(0);
        App.Step(0);
        App.Step(0);
    }

    protected void Close<T>() where T : class, IUIPanel
    {
        if (Sees<T>())
            Press<T>("close");
    }

    protected void Write<T>(string path, string text) where T : class, IUIPanel =>
        UIManager.instance.GetUI<T>()!.GetSceneObject().Child(0)!.Child(path)!.Get<TextField>()!.Value = text;

    protected void Answer() => Press<UICommonHint>("center");

    protected void LogIn(string account = Account, string password = Password)
    {
        Until(Sees<UILogin>);
        App.Step(0);
        Write<UILogin>("board/account", account);
        Write<UILogin>("board/password", password);
        Press<UILogin>("board/login");
    }

    /// As far as the screen of the server, with one of them chosen.
    protected void GoToServer(int server = Free)
    {
        LogIn();
        Until(() => At(GameStateEnum.Recent_Server) || At(GameStateEnum.Choice_Server));
        Pick(server);
    }

    protected void Pick(int server)
    {
        ServerDataManager.instance.choiceServer = ServerDataManager.instance.servers.Values.SelectMany(area => area).Single(one => one.id == server);
        GameStateMachine.instance.NextState(new GS_RecentServer());
        Until(() => At(GameStateEnum.Recent_Server) && Sees<UIRecentServer>());
        App.Step(0);
        Close<UINotice>();
    }

    protected void Enter() => Press<UIRecentServer>("board/enter");

    protected void GoToRoles(int server = Free)
    {
        GoToServer(server);
        Enter();
        Until(() => At(GameStateEnum.Choice_Role) && Sees<UIChoiceRole>() || At(GameStateEnum.Create_Role) && Sees<UICreateRole>());
        App.Step(0);
    }

    protected void Play() => Press<UIChoiceRole>("front/enter");

    protected void GoToWorld()
    {
        GoToRoles();
        Play();
        Until(IsInWorld);
    }

    /// The role stands there, its key has come, and nothing covers it.
    protected static bool IsInWorld() =>
        At(GameStateEnum.Game_Play) && ChoiceRoleData.instance.useKey != ChoiceRoleData.NoKey && !IsCovered && !LoginFlow.IsRunning;

    protected void GoToLogin()
    {
        if (!At(GameStateEnum.Login))
            NetworkHelper.AfreshLogin(NetworkHelper.State.GamePlay);
        Until(() => At(GameStateEnum.Login) && Sees<UILogin>());
        // A form that found no answer waits for another try.
        Close<UIAccountCancellation>();
    }
}
