using System.IO.Compression;

namespace Engine;

/// <summary>A source of assets: the built content's folder or a bundle.</summary>
abstract class AssetStore : IDisposable
{
    readonly Dictionary<(Type, string), WeakReference<Asset>> _loaded = [];

    /// <summary>Path with "/" between folders → the store's own key for that file.</summary>
    protected Dictionary<string, string> Paths { get; set; } = new(StringComparer.Ordinal);

    public bool Has(string path) => Paths.ContainsKey(path);

    /// <summary>The first file of that name with one of the extensions; an empty list accepts any.</summary>
    public string? Find(string folder, string name, string[] endings)
    {
        string start = $"{folder}/{name}";
        foreach (string ending in endings)
            if (Paths.ContainsKey(start + ending))
                return start + ending;
        if (endings.Length > 0)
            return null;
        if (Paths.ContainsKey(start))
            return start;
        foreach (string path in Paths.Keys)
            if (path.Length > start.Length && path[start.Length] == '.' && path.StartsWith(start, StringComparison.Ordinal)
                && path.IndexOf('/', start.Length) < 0)
                return path;
        return null;
    }

    /// <summary>The bytes of a file; null when it is not there or cannot be read. Any thread may call.</summary>
    public abstract byte[]? Read(string path);

    /// <summary>Assets loaded from this store that are still in use.</summary>
    public Asset? Loaded(Type type, string name)
    {
        lock (_loaded)
            return _loaded.TryGetValue((type, name), out var known) && known.TryGetTarget(out var asset) && asset.IsAlive ? asset : null;
    }

    /// <summary>Caches an asset; one that another thread has loaded meanwhile wins.</summary>
    public Asset Keep(Type type, string name, Asset asset)
    {
        lock (_loaded)
        {
            if (Loaded(type, name) is { } other)
                return other;
            _loaded[(type, name)] = new(asset);
            return asset;
        }
    }

    public void DestroyLoaded()
    {
        lock (_loaded)
        {
            foreach (var known in _loaded.Values)
                if (known.TryGetTarget(out var asset))
                    asset.Destroy();
            _loaded.Clear();
        }
    }

    public virtual void Dispose() { }
}

sealed class FolderStore : AssetStore
{
    public FolderStore(string folder)
    {
        if (!Directory.Exists(folder))
            return;
        // Listed once, so that names are case-sensitive on any file system.
        foreach (string file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
            Paths[Path.GetRelativePath(folder, file).Replace('\\', '/')] = file;
    }

    public override byte[]? Read(string path)
    {
        if (!Paths.TryGetValue(path, out string? file))
            return null;
        try
        {
            return File.ReadAllBytes(file);
        }
        catch (IOException e)
        {
            Log.Error($"{path} cannot be read: {e.Message}");
            return null;
        }
    }
}

sealed class ZipStore : AssetStore
{
    readonly ZipArchive _zip;

    public ZipStore(string file)
    {
        // Windows replaces no open file, and another running copy of the game may update this one.
        _zip = new(OperatingSystem.IsWindows() ? new MemoryStream(File.ReadAllBytes(file)) : File.OpenRead(file));
        foreach (var entry in _zip.Entries)
            if (!entry.FullName.EndsWith('/'))
                Paths[entry.FullName] = entry.FullName;
    }

    public override byte[]? Read(string path)
    {
        if (!Paths.ContainsKey(path))
            return null;
        lock (_zip)
            try
            {
                var entry = _zip.GetEntry(path)!;
                byte[] bytes = new byte[entry.Length];
                using var stream = entry.Open();
                stream.ReadExactly(bytes);
                return bytes;
            }
            catch (Exception e) when (e is InvalidDataException or IOException or ObjectDisposedException)
            {
                Log.Error($"{path} cannot be read from its bundle: {e.Message}");
                return null;
            }
    }

    public override void Dispose()
    {
        lock (_zip)
            _zip.Dispose();
    }
}
