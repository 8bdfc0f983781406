namespace Willowgate;

/// Bundles that are fetched when what is in them is first seen.
public sealed partial class HotPatchManager
{
    const int Retries = 6;
    const float Pause = 0.02f;

    readonly Dictionary<string, List<(Action? Done, Action? Failed)>> _requests = [];
    readonly SemaphoreSlim _turn = new(1);

    /// Assets by the checksum of their path, and their paths by their short names.
    readonly Dictionary<uint, ABBase> _assets = [];
    readonly Dictionary<string, string> _paths = [];

    /// False when the table of assets cannot be had.
    public bool LoadAssetBundleConfig()
    {
        if (Assets.Load<TextFile>("assetbundleconfig") is not { } table || BundleLists.ReadAssets(table.Bytes) is not { } rows)
        {
            Log.Error("AssetBundleConfig is no exist!");
            return false;
        }
        _assets.Clear();
        _paths.Clear();
        foreach (var row in rows)
            if (_assets.TryAdd(row.Crc, row))
                _paths.TryAdd(Path.GetFileNameWithoutExtension(row.AssetName), row.Path);
            else
                Log.Error($"重复的Crc 资源名:{row.AssetName} ab包名：{row.ABName}");
        return true;
    }

    /// The path of a template by its short name; empty when nobody knows it.
    public string GetAssPathByabName(string name) => _paths.GetValueOrDefault(name, "");

    /// It exists, but not yet on this machine.
    public bool IsNeedDownInGameAssets(string name)
    {
        string bundle = name.ToLowerInvariant();
        return _requests.ContainsKey(bundle) || (_remote.TryGetValue(bundle, out var listed) && listed.IsOnDemand && !_open.ContainsKey(bundle));
    }

    /// Fetches a template by its short name.
    public void DownLoad(string name, Action? done, Action? failed = null) =>
        DownLoadAssetBundleThread(Crc32.GetCrc32(GetAssPathByabName(name)), done, failed);

    /// Fetches the bundle of an asset and all that it needs. Whoever asks for the same meanwhile is told together.
    public async void DownLoadAssetBundleThread(uint crc, Action? done, Action? failed = null)
    {
        if (!Define.NeedHotFix || !_assets.TryGetValue(crc, out var asset))
        {
            Log.Info($"资源加载打印 LoadResourceAssetBundle error: can not find crc {crc} in AssetBundleConfig");
            failed?.Invoke();
            return;
        }
        if (_requests.TryGetValue(asset.ABName, out var waiting))
        {
            waiting.Add((done, failed));
            return;
        }
        _requests[asset.ABName] = waiting = [(done, failed)];
        await _turn.WaitAsync();
        bool there = true;
        try
        {
            foreach (string name in (string[])[.. asset.ABDependce, asset.ABName])
                there = there && await BringLate(name);
        }
        finally
        {
            _turn.Release();
            _requests.Remove(asset.ABName);
        }
        // Several templates must not all be built in one frame.
        for (int i = 0; i < waiting.Count; i++)
            if ((there ? waiting[i].Done : waiting[i].Failed) is { } tell)
                GameStart.instance.After(i * Pause, tell);
    }

    async Task<bool> BringLate(string name)
    {
        if (!_remote.TryGetValue(name, out var bundle) || _open.ContainsKey(name) || _installed.GetValueOrDefault(name)?.Md5 == bundle.Md5)
            return true;
        for (int attempt = 0; attempt <= Retries; attempt++)
            if (await Bring(bundle))
                return true;
        Log.Warn($"下载资源异常:{name},Url:{UrlOf(name)}");
        return false;
    }
}
