namespace Willowgate;

/// <summary>Instantiates a template by name below a unit.</summary>
static class UnitTemplates
{
    static HotPatchManager Patch => HotPatchManager.instance;

    /// <summary>Where it can be read ahead, its file is enough; otherwise it is loaded to find out.</summary>
    public static bool Exists(ResourceType type, string name)
    {
        string path = Patch.GetFullPathByResourceType(type, name);
        return (Assets.ReadsAhead && ResourceManager.instance.HasTemplate(path)) || ResourceManager.instance.Cache(path) is not null;
    }

    /// <summary>Has a worker read the template with its models and pictures. Null when there is nothing to wait for.</summary>
    public static Task? ReadAhead(ResourceType type, string name) =>
        !Assets.ReadsAhead || name.Length == 0 || Patch.IsNeedDownInGameAssets(name)
        ? null : ResourceManager.instance.ReadingOf(Patch.GetFullPathByResourceType(type, name));

    /// <summary>The same, and true while the worker is at it. `retry` is called afterwards, if the unit still lives.</summary>
    public static bool IsBeingRead(ResourceType type, string name, Component unit, Action retry)
    {
        if (ReadAhead(type, name) is not { } reading)
            return false;
        RetryAfter(reading, unit, retry);
        return true;
    }

    static async void RetryAfter(Task reading, Component unit, Action retry)
    {
        await reading;
        // This frame has built the template; the next makes the copy.
        await Task.Yield();
        if (unit.IsAlive)
            retry();
    }

    /// <summary>Where the kind has a plain template, that stands in for one that must be fetched first (`downOver` tells once it has come),
    /// and for one that does not exist, which is in the log then. Otherwise null.</summary>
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
        if ((Instantiate(path) ?? Instantiate(Patch.GetDefaultPathByResourceType(type, sex))) is not { } instance)
            return null;
        instance.ResetPose();
        instance.Active = true;
        return instance;

        SceneObject? Instantiate(string path) =>
            path.Length == 0 ? null : ObjectManager.instance.InstantiateObject(path, bClear: true, parent);
    }

    /// <summary>Destroys the instance; its template stays cached until the map changes.</summary>
    public static void Remove(SceneObject? instance)
    {
        ObjectManager.instance.ReleaseObject(instance, 0, destoryCache: false, recycleParent: false);
        if (instance.Live() is not null)
            instance!.DestroyNow();
    }
}
