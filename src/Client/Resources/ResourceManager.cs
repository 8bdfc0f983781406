namespace Willowgate;

/// <summary>Reference-counted cache of assets by path. Unused ones stay until the map changes. Before the table of bundles is read, and
/// where there is none, assets come from the built content.</summary>
public sealed class ResourceManager : SingleInstance<ResourceManager>
{
    const int MaxCacheCount = 50000;

    readonly Dictionary<uint, ResourceItem> _assets = [];
    readonly Dictionary<int, ResourceItem> _byObject = [];
    readonly UnusedAssetList _unused = new();

    /// <summary>Templates that workers read or have read, by path. They stay until the map changes.</summary>
    readonly Dictionary<string, Task<Template?>> _readAhead = [];

    static AssetBundleManager Catalogue => AssetBundleManager.instance;

    /// <summary>All loaded assets, by the checksums of their paths.</summary>
    public IReadOnlyDictionary<uint, ResourceItem> AssetDic => _assets;

    /// <summary>Loads the asset and increments its reference count. Null when it cannot be loaded.</summary>
    public T? LoadResource<T>(string assetPath) where T : Asset
    {
        if (assetPath.Length == 0)
            return null;
        return Catalogue.IsRead ? LoadResource<T>(Crc32.GetCrc32(assetPath)) : Assets.Load<T>(AssetPaths.NameOf(assetPath));
    }

    public T? LoadResource<T>(uint crc) where T : Asset
    {
        if (Hold<T>(crc, 1) is not { } item)
            return null;
        if (item.Obj is T asset)
            return asset;
        // It is of another type, so the caller does not use it.
        DropReference(item, destroy: false);
        return null;
    }

    /// <summary>Loads the template for a new instance.</summary>
    public ResourceObj? LoadResource(string assetPath, ResourceObj? copy)
    {
        if (copy is null)
            return null;
        uint crc = copy.Crc != 0 ? copy.Crc : Crc32.GetCrc32(assetPath);
        if (!Catalogue.IsRead)
            copy.ResItem = Assets.Load<Template>(AssetPaths.NameOf(assetPath)) is { } built
                ? new ResourceItem { Crc = crc, Obj = built }
                : null;
        else if (GetCacheResourceItem(crc, 1) is { } known)
            copy.ResItem = known;
        else if (Hold<Template>(crc, 1) is { } loaded)
            (copy.ResItem, loaded.ClearWhenSwitchScene) = (loaded, copy.BeClear);
        return copy;
    }

    internal bool IsTemplateLoaded(string assetPath) =>
        Catalogue.IsRead ? _assets.ContainsKey(Crc32.GetCrc32(assetPath)) : Assets.IsLoaded<Template>(AssetPaths.NameOf(assetPath));

    internal bool HasTemplate(string assetPath) =>
        Catalogue.IsRead
            ? Catalogue.FindResourceItem(Crc32.GetCrc32(assetPath)) is not null
            : Assets.Has<Template>(AssetPaths.NameOf(assetPath));

    /// <summary>The worker's reading of a template, which begins now if need be. Null when there is nothing to wait for.</summary>
    internal Task? ReadingOf(string assetPath)
    {
        if (!_readAhead.TryGetValue(assetPath, out var reading) && !IsTemplateLoaded(assetPath) && HasTemplate(assetPath))
            _readAhead[assetPath] = reading = ReadAhead(assetPath, () => Cache(assetPath));
        return reading is { IsCompleted: false } ? reading : null;
    }

    /// <summary>Loads a template without counting as its user.</summary>
    internal Template? Cache(string assetPath)
    {
        var template = LoadResource<Template>(assetPath);
        if (template is not null)
            ReleaseResource(assetPath, destroyObj: false);
        return template;
    }

    /// <summary>Reads a template on a worker; then `use` asks for it without keeping the frame waiting.</summary>
    internal async Task<T> ReadAhead<T>(string assetPath, Func<T> use)
    {
        string name = AssetPaths.NameOf(assetPath);
        if (Catalogue.FindResourceItem(Crc32.GetCrc32(assetPath)) is not { } item)
        {
            var built = Catalogue.IsRead ? null : await Assets.LoadAsync<Template>(name);
            var made = use();
            GC.KeepAlive(built);
            return made;
        }
        // Another user may release the same template meanwhile, so the read holds its own reference.
        var reader = new ResourceItem { AbName = item.AbName, DependAssetBundle = item.DependAssetBundle };
        Catalogue.Open(reader);
        var template = reader.Bundle is { } bundle ? await bundle.LoadAsync<Template>(name) : null;
        var result = use();
        GC.KeepAlive(template);
        Catalogue.ReleaseAsset(reader);
        return result;
    }

    /// <summary>Loads the asset in advance and keeps it across map changes.</summary>
    public void PreloadRes(string assetPath)
    {
        if (assetPath.Length == 0 || !Catalogue.IsRead || GetCacheResourceItem(Crc32.GetCrc32(assetPath), 0) is not null)
            return;
        if (Hold<Template>(Crc32.GetCrc32(assetPath), 1) is not { } item)
        {
            Log.Warn($"ResourceItem is null, path: {assetPath}");
            return;
        }
        item.ClearWhenSwitchScene = false;
        DropReference(item, destroy: false);
    }

    /// <summary>Decrements the reference count. At 0 the asset is unloaded or kept as unused. False when it is not in the cache.</summary>
    public bool ReleaseResource(Asset? asset, bool destoryObj)
    {
        if (asset is null)
            return false;
        if (!_byObject.TryGetValue(asset.Id, out var item))
        {
            Log.Info($"AssetDic里不存在改资源：{asset.Name}  可能释放了多次");
            return false;
        }
        DropReference(item, destoryObj);
        return true;
    }

    public bool ReleaseResource(string assetPath, bool destroyObj)
    {
        if (assetPath.Length == 0)
            return false;
        if (_assets.TryGetValue(Crc32.GetCrc32(assetPath), out var item))
            DropReference(item, destroyObj);
        return true;
    }

    /// <summary>Also destroys the instance.</summary>
    public bool ReleaseResource(ResourceObj? copy, bool destroyObj)
    {
        if (copy is null)
            return false;
        copy.CloneObj?.DestroyNow();
        copy.CloneObj = null;
        if (copy.ResItem is { } item && _assets.GetValueOrDefault(copy.Crc) == item)
            DropReference(item, destroyObj);
        return true;
    }

    /// <summary>Returns the new reference count; 0 when the asset is not in the cache.</summary>
    public int IncreaseResourceRef(uint crc, int count = 1)
    {
        if (!_assets.TryGetValue(crc, out var item))
            return 0;
        item.LastUseTime = Clock.Real;
        return item.RefCount += count;
    }

    /// <summary>The asset stays loaded, even at a count of 0.</summary>
    public int DecreaseResourceRef(uint crc, int count = 1) => _assets.TryGetValue(crc, out var item) ? item.RefCount -= count : 0;

    /// <summary>At a map change: unloads unused assets, unless they are marked to stay.</summary>
    public void ClearCache()
    {
        _readAhead.Clear();
        foreach (var item in _assets.Values)
            if (item is { ClearWhenSwitchScene: true, RefCount: 0 })
                Drop(item);
    }

    /// <summary>The cached asset, with its reference count raised by `users`.</summary>
    ResourceItem? GetCacheResourceItem(uint crc, int users)
    {
        if (!_assets.TryGetValue(crc, out var item))
            return null;
        if (item.Obj.Live() is null || item.Bundle.Live() is null)
        {
            // It was destroyed from outside and must be loaded again.
            Forget(item);
            return null;
        }
        item.RefCount += users;
        item.LastUseTime = Clock.Real;
        return item;
    }

    ResourceItem? Hold<T>(uint crc, int users) where T : Asset
    {
        if (GetCacheResourceItem(crc, users) is { } known)
            return known;
        if (Catalogue.LoadResourceAssetBundle(crc) is not { } item)
            return null;
        if (item.Bundle?.Load<T>(AssetPaths.NameOf(item.Path)) is not { } asset)
        {
            Catalogue.ReleaseAsset(item);
            return null;
        }
        if (_unused.Count >= MaxCacheCount)
            while (_unused.Count > MaxCacheCount / 2 && _unused.Oldest is { } old)
                Drop(old);
        (item.Obj, item.LastUseTime, item.RefCount) = (asset, Clock.Real, item.RefCount + users);
        _assets[crc] = item;
        _byObject[asset.Id] = item;
        return item;
    }

    void DropReference(ResourceItem item, bool destroy)
    {
        item.RefCount--;
        if (item.RefCount > 0)
            return;
        if (destroy)
            Drop(item);
        else
            _unused.Refresh(item);
    }

    /// <summary>An asset that is in use again is only removed from the unused list.</summary>
    void Drop(ResourceItem item)
    {
        _unused.Remove(item);
        if (item.RefCount > 0)
            return;
        Forget(item);
        ObjectManager.instance.ClearPoolObject(item.Crc);
    }

    void Forget(ResourceItem item)
    {
        _unused.Remove(item);
        _assets.Remove(item.Crc);
        _byObject.Remove(item.Obj!.Id);
        Catalogue.ReleaseAsset(item);
        (item.Obj, item.RefCount, item.ClearWhenSwitchScene) = (null, 0, true);
    }
}

/// <summary>LRU list of unused assets, the newest first.</summary>
sealed class UnusedAssetList
{
    ResourceItem? _newest;

    public int Count { get; private set; }
    public ResourceItem? Oldest { get; private set; }

    bool Has(ResourceItem item) => item == _newest || item.Newer is not null;

    /// <summary>Puts it first, whether it was in the list or not.</summary>
    public void Refresh(ResourceItem item)
    {
        if (item == _newest)
            return;
        Remove(item);
        item.Older = _newest;
        _newest?.Newer = item;
        _newest = item;
        Oldest ??= item;
        Count++;
    }

    public void Remove(ResourceItem item)
    {
        if (!Has(item))
            return;
        if (item.Newer is { } newer)
            newer.Older = item.Older;
        else
            _newest = item.Older;
        if (item.Older is { } older)
            older.Newer = item.Newer;
        else
            Oldest = item.Newer;
        (item.Newer, item.Older) = (null, null);
        Count--;
    }
}
