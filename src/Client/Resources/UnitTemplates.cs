namespace Willowgate;

/// Instantiates a template by name below a unit.
static class UnitTemplates
{
    static HotPatchManager Patch => HotPatchManager.instance;

    public static bool Exists(ResourceType type, string name)
    {
        string path = Patch.GetFullPathByResourceType(type, name);
        if (ResourceManager.instance.LoadResource<Template>(path) is null)
            return false;
        ResourceManager.instance.ReleaseResource(path, destroyObj: false);
        return true;
    }

    /// Null when there is no such template, which is in the log then. One that must be fetched first may have a plain
    /// one stand in for it; `downOver` tells once it has come.
    public static SceneObject? Place(ResourceType type, string name, SceneObject parent, Component unit, Action downOver, int sex)
    {
        string path = Patch.GetFullPathByResourceType(type, name);
        if (Patch.IsNeedDownInGameAssets(name))
        {
            Patch.DownLoadAssetBundleThread(Crc32.GetCrc32(path), name, () =>
            {
                if (unit.IsAlive)
                    downOver();
            });
            path = Patch.GetDefaultPathByResourceType(type, sex);
        }
        if (path.Length == 0 || ObjectManager.instance.InstantiateObject(path, bClear: true, parent) is not { } instance)
            return null;
        instance.ResetPose();
        instance.Active = true;
        return instance;
    }

    /// The copy ends; its template waits for the next until the map changes.
    public static void Remove(SceneObject? instance)
    {
        ObjectManager.instance.ReleaseObject(instance, 0, destoryCache: false, recycleParent: false);
        if (instance.Live() is not null)
            instance!.DestroyNow();
    }
}
