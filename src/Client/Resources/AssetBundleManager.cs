namespace Willowgate;

/// <summary>Which bundle holds an asset, and which bundles are open. Downloaded bundles take priority over installed ones. Until the bundle
/// table is read, only the built content is used.</summary>
public sealed class AssetBundleManager : SingleInstance<AssetBundleManager>
{
    public const string Table = "assetbundleconfig";

    readonly Dictionary<string, OpenBundle> _open = [];

    // The first asset of a bundle; paths by the short names of assets; bundles by the files that they contain, without extension.
    readonly Dictionary<string, uint> _first = [];
    readonly Dictionary<string, string> _paths = [], _files = [];

    /// <summary>All assets by the checksum of their path.</summary>
    public Dictionary<uint, ResourceItem> ResourceItemDic { get; } = [];

    public bool IsRead => ResourceItemDic.Count > 0;

    /// <summary>False when the table is unavailable.</summary>
    public bool LoadAssetBundleConfig()
    {
        if (ReadTable() is not { } rows)
        {
            Log.Error("AssetBundleConfig is no exist!");
            return false;
        }
        ResourceItemDic.Clear();
        _first.Clear();
        _paths.Clear();
        _files.Clear();
        foreach (var row in rows)
            Add(row);
        Log.Info($"记录资源字典ResourceItemDic数量：{ResourceItemDic.Count}");
        Assets.OpenBundleFor = OpenFor;
        return true;
    }

    /// <summary>Opens the asset's bundle and its dependencies, or increments its reference count.
    /// Null when there is no such asset.</summary>
    public ResourceItem? LoadResourceAssetBundle(uint crc)
    {
        if (FindResourceItem(crc) is not { } item)
        {
            Log.Error($"资源加载打印 LoadResourceAssetBundle error: can not find crc {crc} "
                + $"in AssetBundleConfig,ResourceItemDic = {ResourceItemDic.Count}");
            return null;
        }
        if (item.Bundle.Live() is not null)
        {
            item.RefCount++;
            return item;
        }
        Open(item);
        return item;
    }

    /// <summary>Opens the bundle or increments its reference count. Null when it cannot be opened.</summary>
    public Bundle? LoadAssetBundle(string name) => Take(name)?.Bundle;

    /// <summary>Releases the asset's references to its bundles.</summary>
    public void ReleaseAsset(ResourceItem? item)
    {
        if (item is null)
            return;
        foreach (var bundle in item.Held)
            DropReference(bundle);
        item.Held.Clear();
        item.Bundle = null;
    }

    /// <summary>Assets loaded from the bundle stay valid.</summary>
    public void UnLoadAssetBundle(string name)
    {
        if (_open.TryGetValue(name, out var bundle))
            DropReference(bundle);
    }

    public ResourceItem? FindResourceItem(uint crc) => ResourceItemDic.GetValueOrDefault(crc);

    /// <summary>The first asset of a bundle; 0 when there is none.</summary>
    public uint GetAssUintByName(string bundle) => _first.GetValueOrDefault(bundle);

    /// <summary>The path of an asset by its short name; null when it is unknown.</summary>
    public string? GetAssPathByabName(string name) =>
        IsRead ? _paths.GetValueOrDefault(name) : Assets.Has<Template>(name) ? $"{Define.AssetRootPath}{name}.prefab" : null;

    public List<uint> GetFilesCrcByAbName(string bundle)
    {
        var found = new List<uint>();
        foreach (var item in ResourceItemDic.Values)
            if (item.AbName == bundle)
                found.Add(item.Crc);
        return found;
    }

    /// <summary>All its bundles stay open until it is released.</summary>
    internal void Open(ResourceItem item)
    {
        foreach (string name in item.DependAssetBundle)
            Hold(name, item);
        item.Bundle = Hold(item.AbName, item);
    }

    static List<ABBase>? ReadTable()
    {
        foreach (string file in HotPatchManager.CandidatePaths(Table))
            if (Files.Exists(file) && Bundle.Open(file) is { } bundle)
            {
                var rows = bundle.Load<TextFile>(Table) is { } table ? BundleLists.ReadAssets(table.Bytes) : null;
                bundle.Close(dropLoaded: true);
                if (rows is null)
                    continue;
                Log.Info($"configPath ==={file}");
                return rows;
            }
        return null;
    }

    void Add(ABBase row)
    {
        var item = new ResourceItem
        {
            Crc = row.Crc, Path = row.Path, AbName = row.ABName, AssetName = row.AssetName,
            DependAssetBundle = row.ABDependce
        };
        if (!ResourceItemDic.TryAdd(row.Crc, item))
        {
            Log.Error($"重复的Crc 资源名:{row.AssetName} ab包名：{row.ABName}");
            return;
        }
        _first.TryAdd(row.ABName, row.Crc);
        _paths.TryAdd(Path.GetFileNameWithoutExtension(row.AssetName), row.Path);
        _files.TryAdd(AssetPaths.FileOf(row.Path), row.ABName);
    }

    Bundle? Hold(string name, ResourceItem item)
    {
        if (Take(name) is not { } bundle)
            return null;
        item.Held.Add(bundle);
        return bundle.Bundle;
    }

    OpenBundle? Take(string name)
    {
        if (!_open.TryGetValue(name, out var open) || !open.Bundle.IsAlive)
        {
            if (Open(name) is not { } bundle)
            {
                Log.Error($"资源加载打印 Load Bundle Error:{name}");
                return null;
            }
            _open[name] = open = new(name, bundle);
        }
        open.RefCount++;
        return open;
    }

    /// <summary>A damaged copy must not hide the one that was installed.</summary>
    static Bundle? Open(string name)
    {
        foreach (string file in HotPatchManager.CandidatePaths(name))
            if (Files.Exists(file) && Bundle.Open(file) is { } bundle)
                return bundle;
        return null;
    }

    void DropReference(OpenBundle bundle)
    {
        if (--bundle.RefCount > 0)
            return;
        bundle.Bundle.Close(dropLoaded: false);
        if (_open.GetValueOrDefault(bundle.Name) == bundle)
            _open.Remove(bundle.Name);
    }

    /// <summary>For loads that bypass the cache; the bundle then stays open.</summary>
    bool OpenFor(string file)
    {
        if ((_files.GetValueOrDefault(file) ?? _files.GetValueOrDefault(AssetPaths.Stem(file))) is not { } name
            || _open.ContainsKey(name) || !HotPatchManager.instance.IsOnDisk(name))
            return false;
        foreach (string before in FindResourceItem(GetAssUintByName(name))!.DependAssetBundle)
            LoadAssetBundle(before);
        return LoadAssetBundle(name) is not null;
    }
}
