using System.Reflection;

namespace Willowgate.Gallery;

/// <summary>Shows every window of the game: those of the login on the way into the world, the others there.</summary>
static class WindowTour
{
    /// <summary>Long enough for a window's pictures and figures to come from the workers.</summary>
    public const int ShownFrames = 12;

    /// <summary>These act on the login when they open or close.</summary>
    static readonly Type[] s_ofLogin = [typeof(UILogin), typeof(UIRecentServer), typeof(UIChoiceServer), typeof(UIChoiceRole), typeof(UICreateRole)];

    static IEnumerable<Type> Types =>
        typeof(UIManager).Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsDefined(typeof(WindowAttribute))).OrderBy(type => type.Name);

    public static IEnumerable<string> Names => Types.Select(type => type.Name);

    /// <summary>From the start or from the world, through all screens of the login, into the world as the warrior.</summary>
    public static void LogIn(Driver game, Action? whileOpen = null)
    {
        if (GameStateMachine.instance.In(GameStateEnum.Game_Play))
            LoginFlow.Leave(LoginGoal.LoginGateway, "");
        game.GoToLoginScreen();
        Show<UILogin>();
        game.GoToServers();
        Show<UIRecentServer>();
        game.Press("UIRecentServer/other");
        Show<UIChoiceServer>();
        game.Press("UIChoiceServer/close");
        game.GoToRoles();
        Show<UIChoiceRole>();
        MainThread.Post(static () => GameStateMachine.instance.NextState(new GS_CreateRole()));
        Show<UICreateRole>();
        MainThread.Post(static () => GameStateMachine.instance.NextState(new GS_ChoieRole()));
        game.Until(() => GameStateMachine.instance.In(GameStateEnum.Choice_Role));
        game.Enter();

        void Show<T>() where T : class, IUIPanel
        {
            game.Until(Driver.IsOpen<T>, what: typeof(T).Name);
            game.Settle();
            if (Driver.IsOpen<UINotice>())
                UIManager.instance.CloseUI<UINotice>();
            whileOpen?.Invoke();
        }
    }

    /// <summary>Opens each window that does not show already, for a moment. That happens within a frame, as after a click.</summary>
    public static void OpenAll(Driver game, Action? whileOpen = null, Action<string>? opened = null)
    {
        foreach (string name in Types.Except(s_ofLogin).Select(type => type.Name).Except(Driver.OpenWindows))
        {
            MainThread.Post(() =>
            {
                UIManager.instance.OpenUI(name);
                opened?.Invoke(name);
            });
            for (int frame = 0; frame < ShownFrames; frame++)
                game.Step();
            whileOpen?.Invoke();
            UIManager.instance.CloseUI(name);
            UIManager.instance.CloseAllUI();
            game.Step();
        }
    }
}
