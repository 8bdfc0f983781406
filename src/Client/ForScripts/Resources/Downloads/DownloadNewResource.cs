namespace Willowgate;

/// <summary>A start-up step that fetches a list of files into the data folder, one after another. An interrupted run resumes.</summary>
public sealed class DownloadNewResource
{
    readonly string _version;
    readonly (string Name, string Url)[] _files;

    public DownloadNewResource(string version, IReadOnlyList<string> names, IReadOnlyList<string> urls)
    {
        if (names.Count != urls.Count)
            throw new ArgumentException($"{names.Count} names have {urls.Count} addresses.", nameof(urls));
        _version = version;
        _files = [.. names.Zip(urls)];
    }

    /// <summary>True when all files are downloaded; only then is the version saved.</summary>
    public async Task<bool> Run()
    {
        var save = LocallySaveFile.instance;
        if (!save.IsLoaded)
            throw new InvalidOperationException("The local save must be loaded first: it records the finished files.");
        UISplash.Current?.SetPre(0.9f, "初始化版本资源");
        if (save.DownloadResourceVersion != _version)
            Begin(save, _version);

        bool isComplete = true;
        foreach (var (name, url) in _files)
            isComplete &= DownloadTargets.IsAllowed(name) && await Download(save, name, url);
        if (!isComplete)
            return false;
        save.ResourceVersion = _version;
        Begin(save, "");
        return true;
    }

    static void Begin(LocallySaveFile save, string version)
    {
        save.DownloadResourceVersion = version;
        save.DownloadFinishResourceList.Clear();
        save.Save();
    }

    static async Task<bool> Download(LocallySaveFile save, string name, string url)
    {
        if (save.DownloadFinishResourceList.Contains(name))
            return true;
        string file = Path.Combine(Files.Data, name);
        DownloadTargets.DeletePartial(Fetch.StagingPath(file, md5: null));
        if (!await Fetch.To(file, url))
            return false;
        save.DownloadFinishResourceList.Add(name);
        save.Save();
        return true;
    }
}
