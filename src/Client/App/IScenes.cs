namespace Willowgate;

/// <summary>Background scenes shown before the world is entered.</summary>
public enum SceneType { None, Login, Role }

/// <summary>What the game states need of scenes and maps.</summary>
public interface IScenes
{
    static IScenes Current { get; set; } = new NoScenes();

    /// <summary>Loads a login or role scene. Null when it is loaded already.</summary>
    SceneChange? Load(SceneType type);

    /// <summary>Begins the change into the world; `SceneEventEnum.SceneChangeOver` is raised when it ends.</summary>
    void EnterWorld();
}

/// <summary>Null implementation for running without scenes.</summary>
public sealed class NoScenes : IScenes
{
    public SceneChange? Load(SceneType type) => null;
    public void EnterWorld() => SceneEventManager.instance.OnEvent(SceneEventEnum.SceneChangeOver);
}
