namespace Willowgate;

/// <summary>Asynchronous resources by path or address. Each is loaded once for all callers.</summary>
public static class ResourceSystem
{
    const string OwnList = "ResourcePathList.xml";

    /// <summary>When set, a list in the data folder overrides the shipped one, for files that exist there.</summary>
    public static bool s_InitSteam { get; set; }

    static DataCreaterManager Creaters => DataCreaterManager.instance;

    /// <summary>Reloads the list of resource paths. False, also for `ready`, when there is no such list.</summary>
    public static async Task<bool> Init(Action<bool>? ready = null)
    {
        Creaters.Clear();
        bool read = ResourcePathHelper.Read();
        if (read && s_InitSteam && Files.Exists(Path.Combine(Files.Data, OwnList))
            && await Files.ReadAsync(Path.Combine(Files.Data, OwnList)) is { } own)
            ResourcePathHelper.Add(System.Text.Encoding.UTF8.GetString(own), static file =>
                Files.Exists(Path.Combine(Files.Data, file.File)));
        await SoundFiles.DeleteOutdated();
        ready?.Invoke(read);
        return read;
    }

    /// <summary>Null without a name. For a loaded resource the callback comes in the next step.</summary>
    public static ResourceCreater? CreateResource<T>(string name, Action<ResourceCreater>? done = null,
        Action<ResourceCreater>? failed = null)
        where T : Asset =>
        name.Length == 0 ? null : Creaters.Create<T>(name, done, failed);

    public static void DelResource(string head)
    {
        if (ResourcePathHelper.GetPath(head) is { } file)
            Creaters.Delete(file.Path);
    }

    /// <summary>Drops all resources that have no pending callback.</summary>
    public static void DelResource() => Creaters.DeleteUnused();
}

/// <summary>A resource that is loading or loaded.</summary>
public sealed class ResourceCreater
{
    readonly Task<Asset?> _load;
    readonly List<(Action<ResourceCreater>? Done, Action<ResourceCreater>? Failed)> _waiting = [];

    internal ResourceCreater(string path, Task<Asset?> load) => (Path, _load) = (path, load);

    public string Path { get; }

    internal bool IsAwaited => _waiting.Count > 0;

    /// <summary>The load failed; the next request retries.</summary>
    internal bool HasFailed => _load.IsCompleted && GetObject<Asset>() is null;

    public T? GetObject<T>() where T : Asset => _load.IsCompletedSuccessfully ? (_load.Result as T).Live() : null;

    /// <summary>An instance of the loaded template.</summary>
    public SceneObject? GetSceneObject() => GetObject<Template>()?.Clone();

    internal void Add(Action<ResourceCreater>? done, Action<ResourceCreater>? failed) => _waiting.Add((done, failed));

    /// <summary>Runs the pending callbacks; false while it is still loading.</summary>
    internal bool Notify()
    {
        if (!_load.IsCompleted)
            return false;
        bool there = GetObject<Asset>() is not null;
        // A callback may request the same resource again.
        var callbacks = _waiting.ToArray();
        _waiting.Clear();
        foreach (var (done, failed) in callbacks)
            (there ? done : failed)?.Invoke(this);
        return true;
    }
}

/// <summary>Runs the callbacks of finished loads in the fixed step.</summary>
sealed class DataCreaterManager : MonoSingleInstanceDontDestroy<DataCreaterManager>
{
    readonly Dictionary<string, ResourceCreater> _all = [];
    readonly List<ResourceCreater> _awaited = [];

    /// <summary>Resource locations by name; null before the list is read.</summary>
    internal Dictionary<string, ResourceFileInfo>? Paths { get; set; }

    public ResourceCreater Create<T>(string path, Action<ResourceCreater>? done, Action<ResourceCreater>? failed) where T : Asset
    {
        if (!_all.TryGetValue(path, out var creater) || creater.HasFailed)
            _all[path] = creater = new(path, SoundFiles.IsAddress(path) ? SoundFiles.Load(path) : Load<T>(path));
        if (!creater.IsAwaited)
            _awaited.Add(creater);
        creater.Add(done, failed);
        return creater;
    }

    public void Delete(string path) => _all.Remove(path);

    public void DeleteUnused()
    {
        foreach (var (path, creater) in _all)
            if (!creater.IsAwaited)
                _all.Remove(path);
    }

    public void Clear() => _all.Clear();

    protected override void OnStep()
    {
        for (int i = 0; i < _awaited.Count; i++)
            if (_awaited[i] is var creater && creater.Notify() && !creater.IsAwaited)
                _awaited.RemoveAt(i--);
    }

    static async Task<Asset?> Load<T>(string name) where T : Asset => await Assets.LoadAsync<T>(name);
}
