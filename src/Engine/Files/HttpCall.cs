using System.Net;
using System.Runtime.CompilerServices;
using System.Text;

namespace Engine;

/// <summary>Why a call failed. `Status`: the server answered with an error. `Disk`: a download could not be stored.
/// `Untrusted`: its certificate is not valid.</summary>
public enum HttpError { None, Offline, TimedOut, Status, TooLarge, Cancelled, Disk, Untrusted }

/// <summary>An HTTP request, and its response once it is `Done`.</summary>
public sealed class HttpCall : IPending
{
    const int MaxBodyBytes = 64 << 20;

    static int s_running;

    readonly CancellationTokenSource _end = new();
    readonly Task _work;
    int _error;

    internal HttpCall(string url, Func<HttpCall, Uri, Task> work)
    {
        Interlocked.Increment(ref s_running);
        _work = Task.Run(() => Run(url, work));
    }

    /// <summary>The number of calls in progress.</summary>
    internal static int Running => Volatile.Read(ref s_running);

    public bool Done => _work.IsCompleted;

    /// <summary>0 to 1; stays 0 until the end where the server does not send the length.</summary>
    public float Progress { get; internal set; }

    /// <summary>No error, and the response is complete.</summary>
    public bool Ok => Done && Error == HttpError.None && Status == 200;

    /// <summary>The HTTP status, 0 if the server did not answer.</summary>
    public int Status { get; internal set; }

    public HttpError Error => (HttpError)_error;

    /// <summary>The response's Last-Modified time, if any.</summary>
    public DateTimeOffset? Modified { get; private set; }

    public byte[] Bytes { get; private set; } = [];
    public string Text => Encoding.UTF8.GetString(Bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? Bytes.AsSpan(3) : Bytes);

    public void Cancel() => Stop(HttpError.Cancelled);

    /// <summary>Blocks a worker until the response is complete.</summary>
    public HttpCall Wait()
    {
        if (MainThread.IsCurrent)
            throw new InvalidOperationException("The main thread must not wait; await or yield the call.");
        _work.Wait();
        return this;
    }

    public TaskAwaiter<HttpCall> GetAwaiter() => Answer().GetAwaiter();

    async Task<HttpCall> Answer()
    {
        await _work;
        return this;
    }

    internal CancellationToken End => _end.Token;

    /// <summary>Ends the call; only the first reason counts.</summary>
    internal void Stop(HttpError why)
    {
        Interlocked.CompareExchange(ref _error, (int)why, (int)HttpError.None);
        _end.Cancel();
    }

    /// <summary>Starts the time-out.</summary>
    internal Timer Limit(float seconds) =>
        new(_ => Stop(HttpError.TimedOut), null, TimeSpan.FromSeconds(seconds), Timeout.InfiniteTimeSpan);

    internal void Answered(HttpStatusCode status)
    {
        Status = (int)status;
        if (Status >= 300)
            _error = (int)HttpError.Status;
    }

    /// <summary>Reads the whole response into memory.</summary>
    internal async Task Fetch(HttpClient client, HttpRequestMessage request, float seconds)
    {
        using var limit = Limit(seconds);
        using var response = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, End);
        Answered(response.StatusCode);
        Modified = response.Content.Headers.LastModified;
        long length = response.Content.Headers.ContentLength ?? 0;
        using var body = await response.Content.ReadAsStreamAsync(End);
        using var bytes = new MemoryStream();
        byte[] chunk = new byte[81920];
        for (int count; Math.Max(length, bytes.Length) <= MaxBodyBytes && (count = await body.ReadAsync(chunk, End)) > 0;)
        {
            bytes.Write(chunk, 0, count);
            if (length > 0)
                Progress = (float)bytes.Length / length;
        }
        if (Math.Max(length, bytes.Length) > MaxBodyBytes)
            Stop(HttpError.TooLarge);
        else
            Bytes = bytes.ToArray();
    }

    async Task Run(string url, Func<HttpCall, Uri, Task> work)
    {
        string shown = "a broken address";
        try
        {
            var address = new Uri(url);
            shown = address.GetComponents(UriComponents.SchemeAndServer | UriComponents.Path, UriFormat.UriEscaped);
            await work(this, address);
            if (Error == HttpError.None)
                Progress = 1;
        }
        // Expected failures of network, server or disk. The reason is in `Error`.
        catch (Exception e) when (e is HttpRequestException or IOException or OperationCanceledException or UriFormatException
            or NotSupportedException or UnauthorizedAccessException)
        {
            Stop(e is HttpRequestException { HttpRequestError: HttpRequestError.SecureConnectionError }
                ? HttpError.Untrusted
                : HttpError.Offline);
        }
        // A bug in the download's receiver.
        catch (Exception e)
        {
            Log.Exception(e);
            Stop(HttpError.Cancelled);
        }
        if (Error is HttpError.None || Status == (int)HttpStatusCode.NotModified)
            Log.Info($"{shown}: {Status}");
        else
            Log.Warn($"{shown}: {Error} {Status}");
        Interlocked.Decrement(ref s_running);
    }
}
