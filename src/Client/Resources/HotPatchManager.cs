using System.Collections.Concurrent;
using System.Globalization;
using System.Text;

namespace Willowgate;

/// <summary>Compares the installed bundles with the server's and downloads the difference. Downloads have their own folder and
/// take priority over installed files.</summary>
public sealed partial class HotPatchManager : SingleInstance<HotPatchManager>
{
    const string List = "ABMD5.bytes", BuiltInNames = "BuildInAssets", Mark = "package.md5";
    const int MaxParallelDownloads = 5, MaxVersionLength = 32;

    /// <summary>Seconds that the server may take to send its version or its list.</summary>
    internal static float TimeoutSeconds { get; set; } = 30;

    readonly Dictionary<string, ABMD5Base> _installed = [], _remote = [];
    readonly List<ABMD5Base> _missing = [];

    /// <summary>Cached digests of downloaded files.</summary>
    readonly ConcurrentDictionary<string, string> _digests = [];

    /// <summary>Bundles that came with the installation.</summary>
    HashSet<string>? _builtIn;

    /// <summary>The version that the server has.</summary>
    public string curVersion { get; private set; } = "";

    public bool IsVersionChange => curVersion != AppInfo.ResourceVersion;

    /// <summary>The most recently downloaded bundle.</summary>
    public ABMD5Base? CurDown { get; private set; }

    /// <summary>Kilobytes to download in this run.</summary>
    public float UnPackSumSize { get; private set; }

    /// <summary>Kilobytes already downloaded in this run.</summary>
    public float AlreadyUnPackSize { get; private set; }

    /// <summary>The missing bundles are being downloaded.</summary>
    public bool IsFetching { get; private set; }

    public bool NeedsDownload => _missing.Count > 0;

    /// <summary>The server has newer files; otherwise only lost files need downloading.</summary>
    public bool HasUpdate => _missing.Exists(bundle => _installed.GetValueOrDefault(bundle.Name)?.Md5 != bundle.Md5);

    /// <summary>An installed game has its folder of bundles, even if their list was lost; a source
    /// checkout reads what was just built.</summary>
    public static bool IsInstalled => Directory.Exists(StreamingAssetsPath);

    public static string PersistentPath => Files.Data;
    public static string UnpackPath => Path.Combine(PersistentPath, "AssetBundlePath2");
    public static string StreamingAssetsPath => Path.Combine(Files.Content, "AssetBundles");

    static string InstalledList => Installed(List);
    static string VersionUrl => Define.VersionFileUrl + "version_android/version.txt";
    string UrlOf(string file) => $"{Define.AssetBundleUrl}{curVersion}/Android/{file}";
    static string Fetched(string bundle) => Path.Combine(UnpackPath, bundle);
    static string Installed(string bundle) => Path.Combine(StreamingAssetsPath, bundle);

    /// <summary>The resource version in use since start-up, even if the server's version was unavailable then.</summary>
    string Version => curVersion.Length > 0 ? curVersion : AppInfo.ResourceVersion;

    /// <summary>Address of that version's unbundled files: sounds and start-up pictures.</summary>
    internal string LooseUrl(string folder, string file) => $"{Define.AssetBundleUrl}{Version}/{folder}/{file}";

    /// <summary>Candidate paths of a bundle, in order of preference.</summary>
    internal static string[] CandidatePaths(string bundle) => [Fetched(bundle), Installed(bundle)];

    internal bool IsOnDisk(string bundle) => Files.Exists(Fetched(bundle)) || IsBuiltIn(bundle);

    /// <summary>Call first: deletes downloads that belong to an older installation.</summary>
    public void Begin()
    {
        byte[] package = Encoding.ASCII.GetBytes(Fetch.Digest(InstalledList) ?? "");
        if (Files.Exists(Fetched(Mark)) && package.AsSpan().SequenceEqual(Files.Read(Fetched(Mark))))
            return;
        foreach (string file in Files.List(UnpackPath))
            if (IsBuiltIn(Path.GetFileName(file)))
                Files.Delete(file);
        AppInfo.Forget();
        Files.Write(Fetched(Mark), package);
    }

    /// <summary>False when the request fails or the reply is no version, such as a captive portal's page.</summary>
    public async Task<bool> ReadVersion()
    {
        var answer = await Http.Get(VersionUrl, TimeoutSeconds);
        if (!answer.Ok)
            return false;
        if (!IsVersion(answer.Text))
        {
            Log.Warn($"{VersionUrl} holds no version; a line break after it counts, too");
            return false;
        }
        curVersion = answer.Text;
        Log.Info($"ReadVersion === {curVersion}");
        return true;
    }

    /// <summary>Whether the server has newer resources than at the start. A time-out means no.</summary>
    public async Task<bool> CheckResUpdate()
    {
        const float timeoutSeconds = 2;
        var answer = await Http.Get(VersionUrl, timeoutSeconds);
        return answer.Ok && IsVersion(answer.Text) && answer.Text != Version;
    }

    /// <summary>Finds out which bundles are missing or old. False when the server's list is unavailable.</summary>
    public async Task<bool> ReadOSSMd5()
    {
        var answer = await Http.Get(UrlOf(List), TimeoutSeconds);
        if (!answer.Ok || BundleLists.ReadDigests(answer.Bytes) is not { } remote)
            return false;
        byte[]? installed = IsInstalled ? await Files.ReadAsync(InstalledList) : null;
        Take(installed is null ? [] : BundleLists.ReadDigests(installed) ?? [], _installed);
        Take(remote, _remote);
        await Task.Run(TakeDigests);
        await ForgetDamaged();
        _missing.Clear();
        foreach (var bundle in _remote.Values)
            if (_digests.GetValueOrDefault(bundle.Name) == bundle.Md5)
                continue;
            else if (bundle.IsOnDemand || (_installed.GetValueOrDefault(bundle.Name)?.Md5 == bundle.Md5 && IsBuiltIn(bundle.Name)))
                Drop(bundle.Name);
            else
                _missing.Add(bundle);
        (UnPackSumSize, AlreadyUnPackSize) = (_missing.Sum(static bundle => bundle.Size), 0);
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"准备下载,计算下载数量 _unpackList=== {_missing.Count} ,大小 ={UnPackSumSize}"));
        return true;
    }

    /// <summary>Fetches what is missing, five at a time. False when one was unavailable; finished downloads are kept.</summary>
    public async Task<bool> StartUnpackFile()
    {
        IsFetching = true;
        bool all = true;
        while (all && _missing.Count > 0)
            all = !(await Task.WhenAll(_missing.Take(MaxParallelDownloads).ToArray().Select(Download))).Contains(false);
        IsFetching = false;
        return all;
    }

    /// <summary>Deletes what the server no longer lists. Partial downloads are kept for resuming.</summary>
    public void DropUnlisted()
    {
        foreach (string file in Files.List(UnpackPath))
            if (Path.GetFileName(file) is var name && name != Mark && !_remote.ContainsKey(name)
                && !_missing.Exists(bundle =>
                    file.StartsWith(Fetch.StagingPath(Fetched(bundle.Name), bundle.Md5), StringComparison.Ordinal)))
                Files.Delete(file);
    }

    /// <summary>Shows a start-up picture: the installed one, then the server's once it is downloaded.</summary>
    public async void DownLoadPic(string name, Image picture)
    {
        if (await Assets.LoadAsync<Texture>(name) is { } installed && picture.IsAlive)
            picture.Texture = installed;
        string url = LooseUrl("LoginBg", name + ".png");
        Log.Info($" urlPath = {url}");
        var answer = await Http.Get(url);
        if (answer.Ok && await Task.Run(() => Texture.FromBytes(answer.Bytes)) is { } newer && picture.IsAlive)
            picture.Texture = newer;
    }

    async Task<bool> Download(ABMD5Base bundle)
    {
        if (!await Fetch.To(Fetched(bundle.Name), UrlOf(bundle.Name), bundle.Md5))
            return false;
        _digests[bundle.Name] = bundle.Md5;
        if (_missing.Remove(bundle))
            AlreadyUnPackSize += bundle.Size;
        CurDown = bundle;
        return true;
    }

    /// <summary>The list came with the installation; a file that was lost since does not count.</summary>
    bool IsBuiltIn(string bundle)
    {
        _builtIn ??= Assets.Has<TextFile>(BuiltInNames)
            ? [.. Assets.Load<TextFile>(BuiltInNames)!.Text.Split('\n').Select(static line => Path.GetFullPath(line.Trim(), Files.Content))
                .Where(Files.Exists)]
            : [];
        return _builtIn.Contains(Installed(bundle));
    }

    /// <summary>An installed file that was damaged since does not count either, so that it is fetched. One whose newest
    /// version has been fetched is not used.</summary>
    async Task ForgetDamaged()
    {
        ABMD5Base[] here = [.. _installed.Values.Where(bundle =>
            _digests.GetValueOrDefault(bundle.Name) != _remote.GetValueOrDefault(bundle.Name)?.Md5 && IsBuiltIn(bundle.Name))];
        var damaged = await Task.Run(() => Array.FindAll(here, static bundle => Fetch.Digest(Installed(bundle.Name)) != bundle.Md5));
        foreach (var bundle in damaged)
        {
            Log.Warn($"{bundle.Name} was damaged since the installation");
            _builtIn!.Remove(Installed(bundle.Name));
        }
    }

    void Drop(string bundle)
    {
        _digests.TryRemove(bundle, out _);
        if (Files.Exists(Fetched(bundle)))
            Files.Delete(Fetched(bundle));
    }

    static void Take(List<ABMD5Base> list, Dictionary<string, ABMD5Base> into)
    {
        into.Clear();
        foreach (var bundle in list)
            if (!Fetch.IsSafeName(bundle.Name) || !into.TryAdd(bundle.Name, bundle))
                Log.Error($"The list of bundles has no use for \"{bundle.Name}\"");
    }

    void TakeDigests()
    {
        foreach (string file in Files.List(UnpackPath))
            if (Path.GetFileName(file) is var name && !_digests.ContainsKey(name) && Fetch.Digest(file) is { } digest)
                _digests[name] = digest;
    }

    static bool IsVersion(string text) =>
        text.Length is > 0 and <= MaxVersionLength
            && text.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '.' or '-' or '_')
            && text.Trim('.').Length > 0;
}
