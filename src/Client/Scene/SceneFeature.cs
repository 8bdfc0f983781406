namespace Willowgate;

sealed class SceneFeature : IFeature
{
    public void Register()
    {
        MapScenes.Begin();
        SceneHelper.At(Stage.Close, DropUnused);
    }

    /// What only the old map needed.
    static void DropUnused()
    {
        ObjectManager.instance.ClearCache();
        ResourceManager.instance.ClearCache();
        ResourceSystem.DelResource();
        Assets.ReleaseUnused();
    }
}
