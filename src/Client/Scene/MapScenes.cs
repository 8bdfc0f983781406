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
        SceneHelper.At(Stage.Clear, static () => TrapManager.instance.Clear());
        // Whoever was still told while the new map came stands on the old one.
        SceneHelper.At(Stage.Things, static () => CharacterManager.instance.Clear());
        SceneHelper.At(Stage.Things, SetUp);
        WorldMessages.TrapGone += static id => TrapManager.instance.Remove(id);
        WorldReset.Register(ResetStep.Stop, SceneHelper.End);
        LoginFlow.Reconnected += ComeBack;
    }

    /// If the word of an arrival was lost with the connection, the server still has the player on the old map.
    static void ComeBack()
    {
        if (SceneHelper.IsUnconfirmed)
            LoginFlow.LogInAgain();
    }

    /// What stands on the ground from the beginning.
    static void SetUp()
    {
        int map = GameGlobalData.instance.mapData.m_mapID;
        MapClick.instance.CreatePorClickPos(map);
        SafeBorder.Show(map);
    }

    public CommonEnum.Map_Type Type => (CommonEnum.Map_Type)SceneHelper.s_currentMapType;

    public bool IsCovered(int x, int z) => MapControl.Instance.IsLucency(x, z);

    public SceneChange? Load(SceneType type) => CacheScene.Load(type);

    public void EnterWorld()
    {
        CacheScene.Clear();
        SceneHelper.ChangeScene();
    }
}
