using System.Globalization;

namespace Willowgate;

/// The files of one map: from the own folder when they lie there, else from the server. They are kept as they came, and
/// only if they could be read. Whoever leaves the map drops what is still on its way.
sealed class MapFiles(int resource)
{
    const string Folder = "Maps2D/";
    const int NotModified = 304;

    readonly string _name = resource.ToString(CultureInfo.InvariantCulture);
    readonly List<HttpCall> _calls = [];

    public string Name => _name;
    public bool IsDropped { get; private set; }

    /// The server had another map than the one that was known.
    public bool IsRenewed { get; private set; }

    /// Without a server the built content serves.
    static string Base => Define.MapDataUrl.Length > 0 ? Define.MapDataUrl : new Uri(Files.Content + "/").AbsoluteUri;

    string Kept => Path.Combine(Files.Data, _name);

    public void Drop()
    {
        IsDropped = true;
        foreach (var call in _calls)
            call.Cancel();
    }

    /// The cells, and the finder of ways over them. The server is asked each time whether it has a newer map: then
    /// nothing of the old one is kept.
    public async Task<PathFinder?> Cells()
    {
        string address = $"{Folder}MapObstruct/{_name}.bytes", file = Path.Combine(Kept, _name + ".bytes");
        if (Files.Exists(file))
        {
            var since = new Dictionary<string, string> { ["If-Modified-Since"] = File.GetLastWriteTimeUtc(file).ToString("R", CultureInfo.InvariantCulture) };
            var answer = await Ask(address, since);
            if (answer.Ok && await Take(answer, address, file, ReadCells, renews: true) is { } newer)
                return newer;
            if (!answer.Ok && await Read(file, ReadCells) is { } known)
                return known;
        }
        return await Fetch(address, file, ReadCells);
    }

    public Task<Texture?> Minimap() => Find($"{Folder}MinMap/{_name}.png", Path.Combine(Kept, "MinMap", _name + ".png"), ReadPicture);

    public Task<Texture?> Tile(int index) =>
        Find(string.Create(CultureInfo.InvariantCulture, $"{Folder}{_name}/{index}.jpg"),
            Path.Combine(Kept, string.Create(CultureInfo.InvariantCulture, $"{index}.jpg")), ReadPicture);

    async Task<T?> Find<T>(string address, string file, Func<byte[], T?> read) where T : class =>
        Files.Exists(file) && await Read(file, read) is { } known ? known : await Fetch(address, file, read);

    async Task<T?> Fetch<T>(string address, string file, Func<byte[], T?> read) where T : class
    {
        var answer = await Ask(address, null);
        return answer.Ok ? await Take(answer, address, file, read, renews: false) : null;
    }

    async Task<HttpCall> Ask(string address, Dictionary<string, string>? headers)
    {
        var call = Http.Get(Base + address, headers: headers);
        _calls.Add(call);
        await call;
        _calls.Remove(call);
        if (!call.Ok && call.Status != NotModified && !IsDropped)
            Log.Warn($"下载错误： {address}");
        return call;
    }

    async Task<T?> Take<T>(HttpCall answer, string address, string file, Func<byte[], T?> read, bool renews) where T : class
    {
        var content = await System.Threading.Tasks.Task.Run(() => read(answer.Bytes));
        if (content is null)
            Log.Error($"{address} cannot be read");
        else if (Define.NeedHotFix && !IsDropped)
        {
            // Nobody must find a tile of the old map any more.
            if (renews)
            {
                IsRenewed = true;
                await System.Threading.Tasks.Task.Run(DeleteKept);
            }
            _ = Files.WriteAsync(file, answer.Bytes, answer.Modified);
        }
        return content;
    }

    void DeleteKept()
    {
        foreach (string old in Files.List(Kept, whole: true))
            Files.Delete(old);
    }

    static Task<T?> Read<T>(string file, Func<byte[], T?> read) where T : class => System.Threading.Tasks.Task.Run(() =>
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
