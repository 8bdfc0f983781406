namespace Willowgate;

/// <summary>Provides scenes to the game states and the map type to the units.</summary>
public sealed class MapScenes : IScenes, IMapRules
{
    /// <summary>Registers with the earlier folders.</summary>
    public static void Begin()
    {
        var scenes = new MapScenes();
        (IScenes.Current, IMapRules.Current) = (scenes, scenes);
        SceneHelper.At(Stage.Clear, static () => CharacterManager.instance.Clear());
        SceneHelper.At(Stage.Clear, static () => TrapManager.instance.Clear());
        // Units that were announced during the load belong to the old map.
        SceneHelper.At(Stage.Things, static () => CharacterManager.instance.Clear());
        SceneHelper.At(Stage.Things, CreateDoorsAndBorders);
        WorldMessages.TrapGone += static id => TrapManager.instance.Remove(id);
        WorldReset.Register(ResetStep.Stop, SceneHelper.End);
        WorldReset.Register(ResetStep.Units, static () => TrapManager.instance.Clear());
        UIEventEnum.ConnectionLost.Subscribe(static () => SceneHelper.IsInterrupted |= SceneHelper.bIsChangeScene);
        UIEventEnum.Reconnected.Subscribe(OnReconnected);
    }

    /// <summary>After a change that was interrupted, only a new login tells on which map the server has the player.</summary>
    static void OnReconnected()
    {
        if (SceneHelper.IsUnconfirmed || SceneHelper.IsInterrupted)
            LoginFlow.LogInAgain();
    }

    static void CreateDoorsAndBorders()
    {
        int map = GameGlobalData.instance.mapData.m_mapID;
        MapClick.instance.CreatePorClickPos(map);
        SafeBorder.Show(map);
    }

    public Map_Type Type => SceneHelper.s_currentMapType;

    public bool IsCovered(int x, int z) => MapControl.Instance.IsLucency(x, z);

    public SceneChange? Load(SceneType type) => CacheScene.Load(type);

    public void EnterWorld()
    {
        CacheScene.Clear();
        SceneHelper.ChangeScene();
    }
}
