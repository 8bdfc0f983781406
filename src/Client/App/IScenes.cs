namespace Willowgate;

/// Background scenes shown before the world is entered.
public enum SceneType { None, Login, Role }

/// What the game states need of scenes and maps.
public interface IScenes
{
    static IScenes Current { get; set; } = new NoScenes();

    /// Loads a login or role scene. Null when it is loaded already.
    SceneChange? Load(SceneType type);

    /// Begins the change into the world; `SceneEventEnum.SceneChangeOver` is raised when it ends.
    void EnterWorld();
}

/// Null implementation for running without scenes.
public sealed class NoScenes : IScenes
{
    public SceneChange? Load(SceneType type) => null;
    public void EnterWorld() => SceneEventManager.instance.OnEvent(SceneEventEnum.SceneChangeOver);
}
