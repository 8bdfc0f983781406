using System.Net;
using System.Net.Http.Headers;

namespace Engine;

/// <summary>Receives a download's progress, on its worker thread.</summary>
public interface IReceiver
{
    /// <summary>The file's total size (0 if unknown), and the bytes that an earlier attempt has already downloaded.</summary>
    void OnLength(long whole, long there);

    /// <summary>The next bytes; false stops the download, which may be resumed later.</summary>
    bool OnChunk(ReadOnlySpan<byte> chunk);
}

/// <summary>A resumable download. The data goes into a temporary file beside the target until it is complete.</summary>
sealed class Download(HttpCall call, HttpClient client, Uri address, string file, IReceiver? receiver, float longestSilence)
{
    const int Chunk = 204_800;

    public async Task Run()
    {
        OnDisk(() => Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!));
        using var part = OpenPart();
        bool isWhole = false;
        try
        {
            // A partial file that does not match the server's begins anew.
            isWhole = await Fetch(part, part.Length) ?? await Fetch(part, 0) ?? false;
            if (isWhole)
                OnDisk(() => Files.Move(part.Name, file));
        }
        finally
        {
            // On a full disk it would keep the last bytes from everything else, such as the player's settings.
            bool isKept = part.Length > 0 && call.Error != HttpError.Disk && part.Name == Path.GetFullPath(Http.PartialPath(file));
            if (!isWhole && !isKept)
                File.Delete(part.Name);
        }
        if (isWhole)
            call.Status = 200;
    }

    /// <summary>Where the usual one cannot be opened, this download has a partial file of its own: another running copy of the game may be
    /// downloading the same file. It is moved and deleted while it is open, so that nobody else opens it then.</summary>
    FileStream OpenPart()
    {
        var options = new FileStreamOptions
        {
            Mode = FileMode.OpenOrCreate, Access = FileAccess.Write, BufferSize = 0,
            // Windows moves only what is shared so; other systems lock only what is not shared.
            Share = OperatingSystem.IsWindows() ? FileShare.Delete : FileShare.None,
        };
        string usual = Http.PartialPath(file);
        try
        {
            while (true)
            {
                var part = new FileStream(usual, options);
                if (File.GetCreationTimeUtc(part.SafeFileHandle) == File.GetCreationTimeUtc(usual))
                    return part;
                // It was moved away before it could be locked, and another download may have begun a new one.
                part.Dispose();
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return OnDisk(() => new FileStream($"{file}.{Guid.NewGuid():N}", options));
        }
    }

    /// <summary>Whether the file is complete; null if the server rejects the range.</summary>
    async Task<bool?> Fetch(FileStream part, long there)
    {
        using var limit = call.Limit(longestSilence);
        var request = new HttpRequestMessage(HttpMethod.Get, address);
        request.Headers.AcceptEncoding.Add(new("identity"));
        if (there > 0)
            request.Headers.Range = new RangeHeaderValue(there, null);
        using var response = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, call.End);
        var range = response.Content.Headers.ContentRange;
        if (response.StatusCode == HttpStatusCode.RequestedRangeNotSatisfiable && there > 0)
        {
            if (range?.Length != there)
                return null;
            receiver?.OnLength(there, there);
            return true;
        }
        if (response.StatusCode == HttpStatusCode.PartialContent && range?.From != there)
            return null;
        call.Answered(response.StatusCode);
        if (call.Error != HttpError.None)
            return false;
        if (response.StatusCode != HttpStatusCode.PartialContent)
            there = 0;
        return await Receive(response.Content, part, there, limit);
    }

    async Task<bool> Receive(HttpContent content, FileStream part, long there, Timer limit)
    {
        long whole = content.Headers.ContentLength + there ?? 0;
        receiver?.OnLength(whole, there);
        OnDisk(() => part.SetLength(there));
        part.Position = there;
        using var body = await content.ReadAsStreamAsync(call.End);
        byte[] chunk = new byte[Chunk];
        for (int count; (count = await body.ReadAsync(chunk, call.End)) > 0;)
        {
            limit.Change(TimeSpan.FromSeconds(longestSilence), Timeout.InfiniteTimeSpan);
            OnDisk(() => part.Write(chunk, 0, count));
            there += count;
            if (whole > 0)
                call.Progress = (float)there / whole;
            if (receiver?.OnChunk(chunk.AsSpan(0, count)) == false)
            {
                call.Cancel();
                return false;
            }
        }
        OnDisk(() => part.Flush(flushToDisk: true));
        return true;
    }

    void OnDisk(Action work) => OnDisk(() =>
    {
        work();
        return true;
    });

    /// <summary>The network throws the same exceptions as the disk, so disk operations are wrapped to tell them apart.</summary>
    T OnDisk<T>(Func<T> work)
    {
        try
        {
            return work();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            call.Stop(HttpError.Disk);
            throw;
        }
    }
}
