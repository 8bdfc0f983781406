namespace Willowgate;

/// <summary>Instances of templates, reference-counted so that unused templates can be unloaded.</summary>
public sealed class ObjectManager : SingleInstance<ObjectManager>
{
    const int Records = 1000;

    readonly Dictionary<uint, List<ResourceObj>> _parked = [];
    readonly Dictionary<int, ResourceObj> _living = [];
    readonly Dictionary<Type, object> _pools = [];
    readonly SemaphoreSlim _oneAtATime = new(1);
    ClassObjectPool<ResourceObj>? _records;

    static ResourceManager Cache => ResourceManager.instance;

    /// <summary>Preallocates the records of the first thousand instances.</summary>
    public void Init() => _records = GetOrCreatClassPool<ResourceObj>(Records);

    /// <summary>One pool for each class; the first call sets its size.</summary>
    public ClassObjectPool<T> GetOrCreatClassPool<T>(int maxcount) where T : class, new()
    {
        if (_pools.TryGetValue(typeof(T), out object? known))
            return (ClassObjectPool<T>)known;
        var pool = new ClassObjectPool<T>(maxcount);
        _pools.Add(typeof(T), pool);
        return pool;
    }

    /// <summary>An instance of the template, or null. A pooled instance is returned hidden.</summary>
    public SceneObject? InstantiateObject(string assetPath, bool setSceneObj, bool bClear) =>
        InstantiateObject(assetPath, bClear, parent: null);

    internal SceneObject? InstantiateObject(string assetPath, bool bClear, SceneObject? parent)
    {
        uint crc = Crc32.GetCrc32(assetPath);
        if (TakePooled(crc) is { CloneObj: { } parked })
        {
            parked.SetParent(parent);
            return parked;
        }
        if (_records is null)
            Init();
        var copy = _records!.Spawn(createIfPoolEmpty: true)!;
        (copy.Crc, copy.BeClear) = (crc, bClear);
        Cache.LoadResource(assetPath, copy);
        copy.CloneObj = (copy.ResItem?.Obj as Template)?.Clone(parent);
        if (copy.CloneObj is null)
        {
            Log.Error($"资源加载打印InstantiateObject失败 path = {assetPath}");
            Cache.ReleaseResource(copy, destroyObj: true);
            Recycle(copy);
            return null;
        }
        _living[copy.CloneObj.Id] = copy;
        return copy.CloneObj;
    }

    /// <summary>`downOver` gets an instance of the template, which may have to be downloaded first; null when it is unavailable. A cached
    /// template is instantiated at once; the others one at a time, once they are on the disk.</summary>
    public void InstantiateUIObject(string name, Action<SceneObject?>? downOver, ResourceType type, int sex)
    {
        if (downOver is null)
            return;
        var patch = HotPatchManager.instance;
        string path = patch.GetFullPathByResourceType(type, name);
        if (patch.IsNeedDownInGameAssets(name))
            patch.DownLoadAssetBundleThread(Crc32.GetCrc32(path), name, Make, () => downOver(null));
        else if (Cache.IsTemplateLoaded(path))
            downOver(InstantiateObject(path, setSceneObj: false, bClear: true));
        else
            Make();

        async void Make()
        {
            await _oneAtATime.WaitAsync();
            try
            {
                downOver(await Cache.ReadAhead(path, () => InstantiateObject(path, setSceneObj: false, bClear: true)));
            }
            finally
            {
                _oneAtATime.Release();
            }
        }
    }

    /// <summary>Destroys the instance, or pools it hidden if the pool is within the limit (negative = unlimited). With `destoryCache` the
    /// template is unloaded with its last instance, otherwise at the next map change.</summary>
    public void ReleaseObject(SceneObject? instance, int maxCacheCount, bool destoryCache, bool recycleParent)
    {
        if (instance is null || !_living.TryGetValue(instance.Id, out var copy) || copy.AlreadyInPoll)
            return;
        if (maxCacheCount != 0 && instance.IsAlive && TryPool(copy, maxCacheCount))
            return;
        _living.Remove(instance.Id);
        Cache.ReleaseResource(copy, destoryCache);
        Recycle(copy);
    }

    /// <summary>Destroys the template's pooled instances.</summary>
    public void ClearPoolObject(uint crc)
    {
        if (!_parked.TryGetValue(crc, out var waiting))
            return;
        waiting.RemoveAll(End);
        if (waiting.Count == 0)
            _parked.Remove(crc);
    }

    /// <summary>At a map change: destroys pooled instances, and releases the templates of instances that were
    /// destroyed without `ReleaseObject`.</summary>
    public void ClearCache()
    {
        foreach (var waiting in _parked.Values)
            waiting.RemoveAll(End);
        foreach (var copy in _living.Values)
            if (copy is { AlreadyInPoll: false, CloneObj.IsAlive: false })
                ReleaseObject(copy.CloneObj, 0, destoryCache: false, recycleParent: false);
    }

    bool TryPool(ResourceObj copy, int most)
    {
        if (!_parked.TryGetValue(copy.Crc, out var waiting))
            _parked[copy.Crc] = waiting = [];
        if (most > 0 && waiting.Count >= most)
            return false;
        copy.CloneObj!.Active = false;
        copy.AlreadyInPoll = true;
        waiting.Add(copy);
        Cache.DecreaseResourceRef(copy.Crc);
        return true;
    }

    /// <summary>Takes the oldest pooled instance, skipping those that were destroyed meanwhile.</summary>
    ResourceObj? TakePooled(uint crc)
    {
        while (_parked.GetValueOrDefault(crc) is { Count: > 0 } waiting)
        {
            var copy = waiting[0];
            waiting.RemoveAt(0);
            if (copy.CloneObj.Live() is null)
            {
                Forget(copy);
                continue;
            }
            Cache.IncreaseResourceRef(crc);
            copy.AlreadyInPoll = false;
            return copy;
        }
        return null;
    }

    bool End(ResourceObj copy)
    {
        if (!copy.BeClear)
            return false;
        copy.CloneObj!.DestroyNow();
        Forget(copy);
        return true;
    }

    void Forget(ResourceObj copy)
    {
        _living.Remove(copy.CloneObj!.Id);
        Recycle(copy);
    }

    void Recycle(ResourceObj copy)
    {
        copy.Reset();
        _records!.Recycle(copy);
    }
}
