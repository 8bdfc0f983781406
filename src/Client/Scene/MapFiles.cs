using System.Globalization;

namespace Willowgate;

/// <summary>The files of one map, from the cache or else from the server. Only readable files are cached. Leaving the
/// map cancels the running downloads.</summary>
sealed class MapFiles(int resource)
{
    const string Folder = "Maps2D/";
    const int NotModified = 304;

    /// <summary>Time-outs. After the short one the cached grid is used.</summary>
    const float DownloadSeconds = 30, RevalidateSeconds = 3;

    readonly string _name = resource.ToString(CultureInfo.InvariantCulture);
    readonly List<HttpCall> _calls = [];

    public string Name => _name;
    public bool IsCancelled { get; private set; }

    /// <summary>The grid was downloaded, so pictures loaded earlier may belong to another version of the map.</summary>
    public bool IsRenewed { get; private set; }

    /// <summary>Without a map server the built content is read.</summary>
    static string Base => Define.MapDataUrl.Length > 0 ? Define.MapDataUrl : new Uri(Files.Content + "/").AbsoluteUri;

    string CacheFolder => Path.Combine(Files.Data, _name);

    public void Cancel()
    {
        IsCancelled = true;
        foreach (var call in _calls)
            call.Cancel();
    }

    /// <summary>The grid with its path finder. A cached grid is revalidated each time; a downloaded one empties the map's cache.</summary>
    public async Task<PathFinder?> Cells()
    {
        string address = $"{Folder}MapObstruct/{_name}.bytes", file = Path.Combine(CacheFolder, _name + ".bytes");
        if (Files.Exists(file))
        {
            var since = new Dictionary<string, string>
            {
                ["If-Modified-Since"] = File.GetLastWriteTimeUtc(file)
                .ToString("R", CultureInfo.InvariantCulture)
            };
            var answer = await Get(address, since, RevalidateSeconds);
            if (answer.Ok && await Store(answer, address, file, ReadCells, clearsCache: true) is { } newer)
                return newer;
            if (!answer.Ok && await Read(file, ReadCells) is { } cached)
                return cached;
        }
        return await Fetch(address, file, ReadCells, clearsCache: true);
    }

    public Task<Texture?> Minimap() =>
        ReadOrFetch($"{Folder}MinMap/{_name}.png", Path.Combine(CacheFolder, "MinMap", _name + ".png"), ReadPicture);

    public Task<Texture?> Tile(int index) =>
        ReadOrFetch(string.Create(CultureInfo.InvariantCulture, $"{Folder}{_name}/{index}.jpg"),
            Path.Combine(CacheFolder, string.Create(CultureInfo.InvariantCulture, $"{index}.jpg")), ReadPicture);

    async Task<T?> ReadOrFetch<T>(string address, string file, Func<byte[], T?> read) where T : class =>
        Files.Exists(file) && await Read(file, read) is { } cached ? cached : await Fetch(address, file, read, clearsCache: false);

    async Task<T?> Fetch<T>(string address, string file, Func<byte[], T?> read, bool clearsCache) where T : class
    {
        var answer = await Get(address, null, DownloadSeconds);
        return answer.Ok ? await Store(answer, address, file, read, clearsCache) : null;
    }

    async Task<HttpCall> Get(string address, Dictionary<string, string>? headers, float seconds)
    {
        var call = Http.Get(Base + address, seconds, headers);
        _calls.Add(call);
        await call;
        _calls.Remove(call);
        if (!call.Ok && call.Status != NotModified && !IsCancelled)
            Log.Warn($"下载错误： {address}");
        return call;
    }

    async Task<T?> Store<T>(HttpCall answer, string address, string file, Func<byte[], T?> read, bool clearsCache) where T : class
    {
        var content = await Task.Run(() => read(answer.Bytes));
        if (content is null)
            Log.Error($"{address} cannot be read");
        else if (!IsCancelled)
        {
            // The cached tiles may belong to another version of the map.
            if (clearsCache)
            {
                IsRenewed = true;
                await Task.Run(ClearCache);
            }
            if (Define.NeedHotFix)
                _ = Files.WriteAsync(file, answer.Bytes, answer.Modified);
        }
        return content;
    }

    void ClearCache()
    {
        foreach (string old in Files.List(CacheFolder, whole: true))
            Files.Delete(old);
    }

    static Task<T?> Read<T>(string file, Func<byte[], T?> read) where T : class => Task.Run(() =>
    {
        var content = Files.Read(file) is { } bytes ? read(bytes) : null;
        if (content is null)
            Files.Delete(file);
        return content;
    });

    static PathFinder? ReadCells(byte[] bytes)
    {
        try
        {
            return new PathFinder(MapGridFile.Read(bytes));
        }
        catch (InvalidDataException error)
        {
            Log.Warn($"Cells of a map: {error.Message}");
            return null;
        }
    }

    static Texture? ReadPicture(byte[] bytes) => Texture.FromBytes(bytes);
}
