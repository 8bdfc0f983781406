namespace Willowgate;

/// Gives the game states their scenes, and the units their map.
public sealed class MapScenes : IScenes, IMapRules
{
    /// Fills the seams of earlier folders.
    public static void Begin()
    {
        var scenes = new MapScenes();
        (IScenes.Current, IMapRules.Current) = (scenes, scenes);
        SceneHelper.At(Stage.Clear, static () => CharacterManager.instance.Clear());
        WorldReset.Register(ResetStep.Stop, SceneHelper.End);
    }

    public CommonEnum.Map_Type Type => (CommonEnum.Map_Type)SceneHelper.s_currentMapType;

    public SceneChange? Load(SceneType type) => CacheScene.Load(type);

    public void EnterWorld()
    {
        CacheScene.Clear();
        SceneHelper.ChangeScene();
    }
}
