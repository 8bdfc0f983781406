namespace Willowgate;

/// <summary>The top-level states of the game.</summary>
public enum GameStateEnum { Game_Play, Logo, Init, Login, Recent_Server, Choice_Server, Create_Role, Choice_Role, ReConnect, AutoLogin }

/// <summary>Handed to every call of a game state.</summary>
public sealed class GameStateData
{
    public long PauseTime { get; set; }
}

/// <summary>What a game state sets up when it is entered.</summary>
public sealed record GameStateRow(GameStateEnum Kind, SceneType Scene = SceneType.None, bool RemovesWindows = false,
    string Window = "", int Music = 0, bool RestartsMusic = false);

/// <summary>A game state; each visit is a new object.</summary>
public abstract class GameState(GameStateRow row) : IState<GameStateData>
{
    const int LoginMusic = 1006, RoleMusic = 1000;

    protected static readonly GameStateRow
        Logo = new(GameStateEnum.Logo),
        Init = new(GameStateEnum.Init),
        Login = new(GameStateEnum.Login, SceneType.Login, true, "UILogin", LoginMusic, true),
        RecentServer = new(GameStateEnum.Recent_Server, SceneType.Login, true, "UIRecentServer", LoginMusic),
        ChoiceServer = new(GameStateEnum.Choice_Server, SceneType.Login, false, "UIChoiceServer", LoginMusic),
        CreateRole = new(GameStateEnum.Create_Role, SceneType.Role, false, "UICreateRole", RoleMusic),
        ChoiceRole = new(GameStateEnum.Choice_Role, SceneType.Role, true, "", RoleMusic),
        GamePlay = new(GameStateEnum.Game_Play);

    /// <summary>Null when the scene is loaded already.</summary>
    protected SceneChange? LoadingScene { get; private set; }

    public bool KindOf(GameStateEnum state) => state == row.Kind;

    public override void Enter(GameStateData data)
    {
        Log.Info($"Game state {row.Kind}");
        if (row.Scene == SceneType.None)
            return;
        LoadingScene = IScenes.Current.Load(row.Scene);
        IStage.Current.CloseWindows(row.RemovesWindows);
        if (row.Window.Length > 0)
            IStage.Current.Open(row.Window);
        IStage.Current.Music(row.Music, row.RestartsMusic);
    }

    public override void Update(GameStateData data) { }
    public override void FixedUpdate(GameStateData data) { }
    public override void Release(GameStateData data) { }

    protected static void Next(GameState state) => GameStateMachine.instance.NextState(state);
}

public sealed class GS_Login() : GameState(Login)
{
    public override void Enter(GameStateData data)
    {
        Game.IsSystemReturnLogin = false;
        base.Enter(data);
    }
}

public sealed class GS_RecentServer() : GameState(RecentServer);
public sealed class GS_ChoieServer() : GameState(ChoiceServer);
public sealed class GS_CreateRole() : GameState(CreateRole);

public sealed class GS_Logo() : GameState(Logo)
{
    public override void Update(GameStateData data) => Next(new GS_Init());
}

/// <summary>The state machine for login, role selection and play: `instance.NextState(new GS_Login())`.</summary>
public sealed class GameStateMachine : FSMMachine<GameStateData, GameState>
{
    public GameStateMachine() => NextState(new GS_Logo());

    public static GameStateMachine instance => SingleInstance<GameStateMachine>.instance;

    /// <summary>Whether that state is current; before the first state, whether it has been requested.</summary>
    public bool In(GameStateEnum kind) => GetState()?.KindOf(kind) ?? false;
}
