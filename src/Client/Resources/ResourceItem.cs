namespace Willowgate;

/// <summary>One asset of the bundle table; also its cache entry while it is loaded.</summary>
public sealed class ResourceItem
{
    public uint Crc { get; init; }
    public string Path { get; init; } = "";
    public string AbName { get; init; } = "";

    /// <summary>Its name in the bundle, with extension.</summary>
    public string AssetName { get; init; } = "";

    /// <summary>Bundles that must be open before its own, the deepest first.</summary>
    public IReadOnlyList<string> DependAssetBundle { get; init; } = [];

    public Bundle? Bundle { get; internal set; }
    public Asset? Obj { get; internal set; }

    /// <summary>Real seconds since the start.</summary>
    public double LastUseTime { get; internal set; }

    /// <summary>It may be unloaded when the map changes.</summary>
    public bool ClearWhenSwitchScene { get; internal set; } = true;

    /// <summary>Number of users. A surplus release is logged and ignored, so that it does not
    /// unload the asset under the next user.</summary>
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

    /// <summary>All bundles that it keeps open.</summary>
    internal List<OpenBundle> Held { get; } = [];

    /// <summary>Links in the list of unused assets.</summary>
    internal ResourceItem? Newer, Older;
}

/// <summary>An open bundle and its reference count.</summary>
sealed class OpenBundle(string name, Bundle bundle)
{
    public string Name => name;
    public Bundle Bundle => bundle;
    public int RefCount { get; set; }
}

/// <summary>One live instance of a template.</summary>
public sealed class ResourceObj
{
    public uint Crc { get; internal set; }
    public SceneObject? CloneObj { get; internal set; }
    public ResourceItem? ResItem { get; internal set; }

    /// <summary>Its template may be unloaded when the map changes.</summary>
    public bool BeClear { get; internal set; } = true;

    /// <summary>The instance is hidden in the pool.</summary>
    public bool AlreadyInPoll { get; internal set; }

    public void Reset()
    {
        (Crc, CloneObj, ResItem) = (0, null, null);
        (BeClear, AlreadyInPoll) = (true, false);
    }
}
