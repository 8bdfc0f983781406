using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Loads the content builder's output by name.</summary>
public static class Assets
{
    /// <summary>How often, and after how many milliseconds, it is asked whether a collection has ended.</summary>
    const int MostPolls = 100, PollMilliseconds = 50;

    static AssetStore? s_content;
    static readonly List<Bundle> s_bundles = [];
    static bool s_isReleasing, s_mustRelease;

    /// <summary>Opens the bundle that holds a file, given by its path with or without extension; false when there is none, or it is open
    /// already. Called on the main thread before the built content is searched.</summary>
    public static Func<string, bool>? OpenBundleFor { get; set; }

    /// <summary>Whether to read on a worker what a frame can do without. With a hand-moved clock it is read at
    /// once, so that all runs are alike.</summary>
    public static bool ReadsAhead { get; set; }

    /// <summary>While this is a list, it keeps all that is loaded in memory: a run then does not
    /// depend on when the collector comes.</summary>
    internal static List<Asset>? Pinned { get; set; }

    static AssetStore Content => s_content ??= new FolderStore(Files.Content);

    /// <summary>Loads now. A missing or broken file gives null and a line in the log.</summary>
    public static T? Load<T>(string name) where T : Asset => (T?)Load(typeof(T), name, null);

    /// <summary>Whether there is a file for it. Logs nothing when there is none.</summary>
    public static bool Has<T>(string name) where T : Asset => Seek(typeof(T), name, null) is not null;

    /// <summary>Whether it is in memory, so that `Load` costs nothing.</summary>
    public static bool IsLoaded<T>(string name) where T : Asset => Seek(typeof(T), name, null)?.Store.Loaded(typeof(T), name) is not null;

    /// <summary>Reads and decodes on a worker: await it, or yield it from a coroutine.</summary>
    public static Loading<T> LoadAsync<T>(string name) where T : Asset => new(name, home: null);

    /// <summary>Frees unreferenced assets, without blocking. A request that comes while a collection runs waits for its
    /// end, or the runtime would drop it.</summary>
    public static async void ReleaseUnused()
    {
        s_mustRelease = true;
        if (s_isReleasing)
            return;
        s_isReleasing = true;
        while (s_mustRelease)
        {
            s_mustRelease = false;
            long last = LastFullCollection;
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
            for (int i = 0; i < MostPolls && ReadsAhead && LastFullCollection == last; i++)
                await Task.Delay(PollMilliseconds);
        }
        s_isReleasing = false;
    }

    /// <summary>Gives the memory of freed assets back to the system. That can hold a frame for 50 ms, so call it
    /// only where no play is interrupted.</summary>
    public static Task ReturnMemory() => ReadsAhead ? DriverHeap.Trim() : Task.CompletedTask;

    static long LastFullCollection =>
        Math.Max(GC.GetGCMemoryInfo(GCKind.Background).Index, GC.GetGCMemoryInfo(GCKind.FullBlocking).Index);

    /// <summary>Rescans the built content: changed files are reloaded when next requested.</summary>
    public static void Refresh()
    {
        s_content = null;
        TemplateFile.Forget();
    }

    /// <summary>Bytes of a file: from the caller's own bundle, else by the usual search order.</summary>
    internal static byte[]? Read(string path, AssetStore home) => (home == s_content ? null : home.Read(path)) ?? Read(path);

    /// <summary>Bytes of a file of the built content or of an open bundle, the newest first. Any thread may call.</summary>
    internal static byte[]? Read(string path) =>
        ReadOpen(path) ?? (OpensMore(path) ? ReadOpen(path) : null) ?? Content.Read(path);

    /// <summary>Search order: `home` (the caller's own bundle), open bundles, the built content.</summary>
    internal static Asset? Load(Type type, string name, AssetStore? home)
    {
        MainThread.Check();
        if (Seek(type, name, home) is not { } found)
            return Missing(type, name);
        return found.Store.Loaded(type, name) ?? Finish(type, found, Prefetch.Take(type, found) ?? Decode(type, found));
    }

    internal static (AssetStore Store, string Name, string Path)? Seek(Type type, string name, AssetStore? home)
    {
        var kind = AssetKind.All[type];
        if (home != s_content && home?.Find(kind.Folder, name, kind.Endings) is { } own)
            return (home, name, own);
        if ((SeekOpen(kind, name) ?? (OpensMore($"{kind.Folder}/{name}") ? SeekOpen(kind, name) : null)) is { } found)
            return found;
        return Content.Find(kind.Folder, name, kind.Endings) is { } built ? (Content, name, built) : null;
    }

    static bool OpensMore(string path) => OpenBundleFor is { } open && MainThread.IsCurrent && open(path);

    static (AssetStore Store, string Name, string Path)? SeekOpen(AssetKind kind, string name)
    {
        lock (s_bundles)
            for (int i = s_bundles.Count - 1; i >= 0; i--)
                if (s_bundles[i].Store.Find(kind.Folder, name, kind.Endings) is { } path)
                    return (s_bundles[i].Store, name, path);
        return null;
    }

    static byte[]? ReadOpen(string path)
    {
        lock (s_bundles)
            for (int i = s_bundles.Count - 1; i >= 0; i--)
                if (s_bundles[i].Store.Read(path) is { } bytes)
                    return bytes;
        return null;
    }

    internal static Asset? Missing(Type type, string name)
    {
        Log.Error($"There is no {type.Name} \"{name}\".");
        return null;
    }

    /// <summary>Any thread may call.</summary>
    internal static (AssetFile File, object Value)? Decode(Type type, (AssetStore Store, string Name, string Path) found)
    {
        if (found.Store.Read(found.Path) is not { } bytes)
            return null;
        var file = new AssetFile(found.Store, found.Name, found.Path, bytes);
        try
        {
            if (AssetKind.All[type].Decode(file) is { } value)
                return (file, value);
            Log.Error($"{found.Path} is no {type.Name}.");
        }
        catch (Exception e)
        {
            // Broken content of any kind: the reader's error is logged.
            Log.Error($"{found.Path} cannot be read: {e.Message}");
        }
        return null;
    }

    internal static Asset? Finish(Type type, (AssetStore Store, string Name, string Path) found, (AssetFile File, object Value)? decoded)
    {
        if (decoded is not { } read)
            return null;
        var finish = AssetKind.All[type].Finish;
        if ((finish is null ? (Asset)read.Value : finish(read.File, read.Value)) is not { } asset)
            return null;
        asset.Name = found.Name;
        Pinned?.Add(asset);
        return found.Store.Keep(type, found.Name, asset);
    }

    internal static void Open(Bundle bundle)
    {
        lock (s_bundles)
            s_bundles.Add(bundle);
        TemplateFile.Forget(bundle.Store);
    }

    internal static void Close(Bundle bundle)
    {
        lock (s_bundles)
            s_bundles.Remove(bundle);
    }

    internal static void Reset()
    {
        OpenBundleFor = null;
        ReadsAhead = !Clock.ByHand;
        Pinned = null;
        s_isReleasing = s_mustRelease = false;
        lock (s_bundles)
            foreach (var bundle in s_bundles.ToArray())
                bundle.Close(dropLoaded: false);
        Refresh();
    }
}

/// <summary>An asset that is being loaded.</summary>
public sealed class Loading<T> : IPending where T : Asset
{
    readonly Task<T?> _task;

    internal Loading(string name, AssetStore? home) => _task = Load(name, home);

    public bool Done => _task.IsCompleted;

    /// <summary>The asset; null until it is loaded, and when it is unavailable.</summary>
    public T? Value => _task.IsCompletedSuccessfully ? _task.Result : null;

    public TaskAwaiter<T?> GetAwaiter() => _task.GetAwaiter();

    static async Task<T?> Load(string name, AssetStore? home)
    {
        if (Assets.Seek(typeof(T), name, home) is not { } found)
            return (T?)Assets.Missing(typeof(T), name);
        if (found.Store.Loaded(typeof(T), name) is T known)
            return known;
        if (await Task.Run(() => Assets.Decode(typeof(T), found)) is not { } decoded)
            return null;
        var prefetch = new Prefetch(typeof(T), decoded);
        await prefetch.Ready;
        var asset = (T?)Assets.Finish(typeof(T), found, decoded);
        prefetch.Clear();
        return asset;
    }
}
