namespace Willowgate.Tests.Login;

/// <summary>The whole game from its start, driven through its screens. Maps are left out unless `hasMaps` is set.</summary>
public abstract class LoginTestBase : WithServer
{
    protected const string Account = "luguiyun1", Password = "geheim1234";
    protected const int Free = 2, Fresh = 7;

    /// <summary>At the login screen, or before the first frame.</summary>
    protected LoginTestBase(bool startsAtLogin = true, bool hasMaps = false)
    {
        Prefs.Set("AndroidAgreement", "true");
        Prefs.Set("curAgreementToggle", "true");
        Define.serverConfigUrlList = [Server.Address + "/Config/{0}/{1}/{2}/ServerConfig.json"];
        Program.Begin();
        if (!hasMaps)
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

    /// <summary>What the dialog says, or "".</summary>
    protected static string Dialog => Sees<UICommonHint>() ? Hint.Current.Text : "";

    protected static string Text(int id, int? code = null) => Helpers.Language(id) + (code is null ? "" : $"({code})");

    /// <summary>Presses a window's button with the pointer. A dialog that has just come takes no press yet.</summary>
    protected void Press<T>(string path) where T : class, IUIPanel
    {
        Until(Sees<T>);
        if (typeof(T) == typeof(UICommonHint))
            App.Step(Ui.DoubleClickSeconds);
        SceneObject? button = null;
        Until(() => (button = UIManager.instance.GetUI<T>()!.GetSceneObject().Child(0)?.Child(path)) is not null);
        Click(button!);
        App.Step(0);
        App.Step(0);
        App.Step(0);
    }

    /// <summary>At the place of the last click another button takes none for a moment.</summary>
    protected void Click(SceneObject target)
    {
        if (Fake.Click(target))
            return;
        App.Step(Ui.DoubleClickSeconds);
        Until(() => Fake.Click(target));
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

    /// <summary>Logs in up to the server screen, with a server selected.</summary>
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

    protected void DeleteRole()
    {
        Press<UIChoiceRole>("front/bottomLeft/delete");
        Press<UICommonHint>("right");
    }

    /// <summary>From now on the gateway lookup answers with these ports.</summary>
    protected void UseGateways(int game, int login)
    {
        Server.Invoke(() => Server.Http("/other_node", request => PracticeServer.HttpReply.Json(new
        {
            GateCenterResponse = new { Code = "0", Message = "" },
            GateCenterResult = new { Address = "127.0.0.1", Port = request.Form["serverType"] == "1" ? game : login },
        })));
        Define.LoginGateCenterUrl = Server.Address + "/other_node/";
    }

    protected void GoToWorld()
    {
        GoToRoles();
        Play();
        Until(IsInWorld);
    }

    /// <summary>The role is in the world, has its reconnect key, and no overlay is shown.</summary>
    protected static bool IsInWorld() =>
        At(GameStateEnum.Game_Play) && ChoiceRoleData.instance.useKey != ChoiceRoleData.NoKey && !IsCovered && !LoginFlow.IsRunning;

    protected void GoToLogin()
    {
        if (!At(GameStateEnum.Login))
            NetworkHelper.AfreshLogin(NetworkHelper.State.GamePlay);
        Until(() => At(GameStateEnum.Login) && Sees<UILogin>());
        // After a time-out the form is still open.
        Close<UIAccountCancellation>();
    }
}
