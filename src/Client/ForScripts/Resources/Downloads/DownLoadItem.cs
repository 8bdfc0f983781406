using System.Collections;

namespace Willowgate;

/// <summary>One file to fetch into a folder, under the name that it has in its address.</summary>
public abstract class DownLoadItem(string url, string savePath)
{
    public string Url => url;
    public string SavePath => savePath;
    public string FileName { get; } = Uri.UnescapeDataString(url.Split('?', '#')[0].Split('/')[^1]);
    public string FileNameWithoutExt => Path.GetFileNameWithoutExtension(FileName);
    public string FileExt => Path.GetExtension(FileName);
    public string SaveFilePath => $"{SavePath}/{FileName}";

    /// <summary>Bytes of the whole file; 0 while unknown.</summary>
    public long FileLength { get; protected set; }

    /// <summary>Bytes fetched.</summary>
    public long CurLength { get; protected set; }

    /// <summary>The request is running.</summary>
    public bool StartDownLoad { get; protected set; }

    /// <summary>A coroutine. It calls back once, with whether the file was saved.</summary>
    public abstract IEnumerator Download(Action<DownLoadItem, bool>? callback);

    /// <summary>0 to 1.</summary>
    public abstract float GetProcess();
    public long GetCurLength() => CurLength;
    public long GetLength() => FileLength;

    /// <summary>Cancels the request.</summary>
    public abstract void Destroy();
}

/// <summary>Fetches an item by HTTP. An older file is kept until the new one is complete.</summary>
public sealed class DownLoadAssetBundleTask(string url, string savePath) : DownLoadItem(url, savePath), IReceiver
{
    HttpCall? _request;

    public override IEnumerator Download(Action<DownLoadItem, bool>? callback)
    {
        if (!DownloadTargets.IsAllowed(FileName))
        {
            callback?.Invoke(this, false);
            yield break;
        }
        DownloadTargets.DeletePartial(SaveFilePath);
        StartDownLoad = true;
        yield return _request = Http.Download(Url, SaveFilePath, this, Fetch.TimeoutSeconds);
        StartDownLoad = false;
        if (!_request.Ok)
            Log.Warn($"资源打印 热更 资源下载失败 = {_request.Error}");
        callback?.Invoke(this, _request.Ok);
    }

    public override float GetProcess() => _request is { Ok: true } ? 1 : _request?.Progress ?? 0;

    public override void Destroy() => _request?.Cancel();

    void IReceiver.OnLength(long whole, long there) => (FileLength, CurLength) = (whole, there);

    bool IReceiver.OnChunk(ReadOnlySpan<byte> chunk)
    {
        CurLength += chunk.Length;
        return true;
    }
}

/// <summary>Rules for downloads whose names come from outside and that have no digest.</summary>
static class DownloadTargets
{
    /// <summary>Beginnings of the names that the game itself keeps in its data folder.</summary>
    static readonly string[] s_reserved = ["mode.txt", "ServerConfig.json", "prefs.", "secrets", "__debug__.lua"];

    /// <summary>Logs a refusal. '#' separates the names in the saved list of finished files.</summary>
    public static bool IsAllowed(string name)
    {
        if (Fetch.IsSafeName(name) && !name.Contains('#')
            && !s_reserved.Any(own => name.StartsWith(own, StringComparison.OrdinalIgnoreCase)))
            return true;
        Log.Warn($"\"{name}\" is not allowed as the name of a download");
        return false;
    }

    /// <summary>Without a digest nothing tells whether a partial file belongs to the present version.</summary>
    public static void DeletePartial(string file)
    {
        if (Files.Exists(Http.PartialPath(file)))
            Files.Delete(Http.PartialPath(file));
    }
}
