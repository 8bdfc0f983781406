namespace Willowgate;

/// One asset of the bundle table; also its cache entry while it is loaded.
public sealed class ResourceItem
{
    public uint Crc { get; init; }
    public string Path { get; init; } = "";
    public string AbName { get; init; } = "";

    /// Its name in the bundle, with extension.
    public string AssetName { get; init; } = "";

    /// Bundles that must be open before its own, the deepest first.
    public IReadOnlyList<string> DependAssetBundle { get; init; } = [];

    public Bundle? Bundle { get; internal set; }
    public Asset? Obj { get; internal set; }

    /// Real seconds since the start.
    public double LastUseTime { get; internal set; }

    /// It may be unloaded when the map changes.
    public bool ClearWhenSwitchScene { get; internal set; } = true;

    /// Number of users. A surplus release is logged and ignored, so that it does not unload the asset under the next user.
    public int RefCount
    {
        get;
        internal set
        {
            if (value < 0)
                Log.Error($"refCount < 0{value} ,{Obj?.Name ?? "name is null"}");
            field = Math.Max(value, 0);
        }
    }

    /// All bundles that it keeps open.
    internal List<OpenBundle> Held { get; } = [];

    /// Links in the list of unused assets.
    internal ResourceItem? Newer, Older;
}

/// An open bundle and its reference count.
sealed class OpenBundle(string name, Bundle bundle)
{
    public string Name => name;
    public Bundle Bundle => bundle;
    public int RefCount { get; set; }
}

/// One live instance of a template.
public sealed class ResourceObj
{
    public uint Crc { get; internal set; }
    public SceneObject? CloneObj { get; internal set; }
    public ResourceItem? ResItem { get; internal set; }

    /// Its template may be unloaded when the map changes.
    public bool BeClear { get; internal set; } = true;

    /// The instance is hidden in the pool.
    public bool AlreadyInPoll { get; internal set; }

    public void Reset()
    {
        (Crc, CloneObj, ResItem) = (0, null, null);
        (BeClear, AlreadyInPoll) = (true, false);
    }
}
