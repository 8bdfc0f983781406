namespace Willowgate;

/// What the player is doing as a whole.
public enum GameStateEnum { Game_Play, Logo, Init, Login, Recent_Server, Choice_Server, Create_Role, Choice_Role, ReConnect, AutoLogin }

/// Handed to every call of a game state.
public sealed class GameStateData
{
    public long PauseTime { get; set; }
}

public class GameState(GameStateEnum kind) : IState<GameStateData>
{
    public bool KindOf(GameStateEnum state) => state == kind;

    public override void Enter(GameStateData data) { }
    public override void Update(GameStateData data) { }
    public override void FixedUpdate(GameStateData data) { }
    public override void Release(GameStateData data) { }
}

public sealed class GS_Logo() : GameState(GameStateEnum.Logo);
public sealed class GS_Init() : GameState(GameStateEnum.Init);
public sealed class GS_Login() : GameState(GameStateEnum.Login);
public sealed class GS_RecentServer() : GameState(GameStateEnum.Recent_Server);
public sealed class GS_ChoieServer() : GameState(GameStateEnum.Choice_Server);
public sealed class GS_CreateRole() : GameState(GameStateEnum.Create_Role);
public sealed class GS_ChoieRole() : GameState(GameStateEnum.Choice_Role);
public sealed class GS_GamePlay() : GameState(GameStateEnum.Game_Play);

/// The machine behind login, choice of role and play: `instance.NextState(new GS_Login())`.
public sealed class GameStateMachine : FSMMachine<GameStateData, GameState>
{
    public GameStateMachine() => NextState(new GS_Logo());

    public static GameStateMachine instance => SingleInstance<GameStateMachine>.instance;

    /// Whether the player is there now; before the first state, whether that one has been asked for.
    public bool In(GameStateEnum kind) => GetState()?.KindOf(kind) ?? false;
}
