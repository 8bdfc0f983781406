namespace Willowgate;

/// <summary>Bundles that are downloaded when their content is first needed.</summary>
public sealed partial class HotPatchManager
{
    const int Retries = 6;
    const float CallbackSpacingSeconds = 0.02f;

    readonly Dictionary<string, List<(Action? Done, Action? Failed)>> _requests = [];
    readonly SemaphoreSlim _oneAtATime = new(1);

    static AssetBundleManager Catalogue => AssetBundleManager.instance;

    /// <summary>Whether the bundle is missing locally or still downloading. The name is that of a template or of its bundle.</summary>
    public bool IsNeedDownInGameAssets(string name)
    {
        if (name.Length == 0 || !Catalogue.IsRead)
            return false;
        string bundle = name.ToLowerInvariant();
        return _requests.ContainsKey(bundle) || (Catalogue.GetAssUintByName(bundle) != 0 && !IsOnDisk(bundle));
    }

    /// <summary>Downloads the bundle of an asset and its dependencies. Concurrent requests for one bundle share the download.</summary>
    public async void DownLoadAssetBundleThread(uint crc, string name, Action? done, Action? failed = null)
    {
        if (!Define.NeedHotFix || Catalogue.FindResourceItem(crc) is not { } asset)
        {
            if (Define.NeedHotFix)
                Log.Warn($"资源加载打印 LoadResourceAssetBundle error: can not find crc {crc} in AssetBundleConfig: {name}");
            failed?.Invoke();
            return;
        }
        if (_requests.TryGetValue(asset.AbName, out var waiting))
        {
            waiting.Add((done, failed));
            return;
        }
        _requests[asset.AbName] = waiting = [(done, failed)];
        await _oneAtATime.WaitAsync();
        bool succeeded = true;
        try
        {
            foreach (string bundle in (string[])[.. asset.DependAssetBundle, asset.AbName])
                succeeded = succeeded && await DownloadOnDemand(bundle);
        }
        finally
        {
            _oneAtATime.Release();
            if (_requests.GetValueOrDefault(asset.AbName) == waiting)
                _requests.Remove(asset.AbName);
        }
        // Several templates must not all be built in one frame.
        for (int i = 0; i < waiting.Count; i++)
            if ((succeeded ? waiting[i].Done : waiting[i].Failed) is { } callback)
                GameStart.instance.After(i * CallbackSpacingSeconds, callback);
    }

    /// <summary>The next request for this bundle starts a new download; pending callbacks still run.</summary>
    internal void Forget(string bundle) => _requests.Remove(bundle);

    async Task<bool> DownloadOnDemand(string name)
    {
        if (IsOnDisk(name))
            return true;
        if (!_remote.TryGetValue(name, out var bundle))
        {
            Log.Warn($"Bundle {name} is neither installed nor on the server");
            return false;
        }
        for (int attempt = 0; attempt <= Retries; attempt++)
            if (await Download(bundle))
                return true;
        Log.Warn($"下载资源异常:{name},Url:{UrlOf(name)}");
        return false;
    }
}
