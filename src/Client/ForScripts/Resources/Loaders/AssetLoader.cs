using System.Collections;

namespace Willowgate;

/// <summary>The cache and the queue behind a loading totem. Queued loads are served one at a time, in their order.</summary>
sealed class AssetLoader(Component owner)
{
    readonly Dictionary<(Type Kind, string Path, Bundle? Bundle), Asset> _assets = [];
    readonly Queue<IEnumerator> _requests = [];
    bool _isLoading;

    /// <summary>Null for a missing file; the caller logs it.</summary>
    public static T? Read<T>(string path, Bundle? bundle) where T : Asset =>
        !Assets.Has<T>(path) ? null : bundle is null ? Assets.Load<T>(path) : bundle.Load<T>(path);

    /// <summary>A callback that throws must not stop the routine that calls it.</summary>
    public static void Notify<T>(Action<T>? callback, T value)
    {
        try
        {
            callback?.Invoke(value);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }

    public T? Load<T>(string path, Bundle? bundle) where T : Asset
    {
        if (Cached<T>(path, bundle) is { } known)
            return known;
        if (ResMan.IOLog)
            Viviri.LogWarning("IO", $"load_prefab:{path}");
        if (Read<T>(path, bundle) is not { } asset)
        {
            Viviri.LogError("assets", $"can't found prefab: {path}");
            return null;
        }
        _assets[(typeof(T), path, bundle)] = asset;
        return asset;
    }

    public void Enqueue<T>(string path, Action<T?> callback, Bundle? bundle) where T : Asset
    {
        _requests.Enqueue(Request(path, callback, bundle));
        if (_isLoading)
            return;
        _isLoading = true;
        owner.Run(ServeRequests());
    }

    public void Enqueue<T>(IReadOnlyList<string> paths, Action<List<T?>> callback, Bundle? bundle) where T : Asset
    {
        string[] wanted = [.. paths];
        List<T?> loaded = [];
        if (wanted.Length == 0)
            Notify(callback, loaded);
        foreach (string path in wanted)
            Enqueue<T>(path, Collect, bundle);

        void Collect(T? asset)
        {
            loaded.Add(asset);
            if (loaded.Count == wanted.Length)
                callback(loaded);
        }
    }

    public void Clear() => _assets.Clear();

    T? Cached<T>(string path, Bundle? bundle) where T : Asset => (T?)_assets.GetValueOrDefault((typeof(T), path, bundle)).Live();

    IEnumerator Request<T>(string path, Action<T?> callback, Bundle? bundle) where T : Asset
    {
        var asset = Cached<T>(path, bundle);
        if (asset is null)
        {
            var loading = bundle?.LoadAsync<T>(path) ?? Assets.LoadAsync<T>(path);
            yield return loading;
            asset = loading.Value;
            if (asset is not null)
                _assets[(typeof(T), path, bundle)] = asset;
        }
        Notify(callback, asset);
    }

    IEnumerator ServeRequests()
    {
        while (_requests.TryDequeue(out var request))
            while (request.MoveNext())
                yield return request.Current;
        _isLoading = false;
    }
}
