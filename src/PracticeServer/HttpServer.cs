using System.Collections.Specialized;
using System.Globalization;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Web;

namespace Willowgate.PracticeServer;

public sealed record HttpRequest(string Method, string Path, NameValueCollection Query, NameValueCollection Headers, byte[] Body)
{
    /// <summary>The fields of a posted form.</summary>
    public NameValueCollection Form => HttpUtility.ParseQueryString(Encoding.UTF8.GetString(Body));
}

public sealed record HttpReply(int Status, byte[] Body, string Type = "application/octet-stream")
{
    /// <summary>Nothing is answered until the drills end.</summary>
    internal static readonly HttpReply Silence = new(-1, []);

    /// <summary>The connection closes without an answer.</summary>
    internal static readonly HttpReply Drop = new(0, []);

    public static HttpReply NotFound { get; } = new(404, []);

    /// <summary>When the file was last changed.</summary>
    public DateTime? Modified { get; init; }

    /// <summary>The value of the Content-Range header.</summary>
    public string? Range { get; init; }

    /// <summary>The connection breaks after so many bytes of the body.</summary>
    public int Cut { get; init; } = int.MaxValue;

    /// <summary>Turns the connection into a WebSocket, which this function then serves off the server's thread.</summary>
    public Func<WebSocket, Task>? Upgrade { get; init; }

    public static HttpReply Json(object value) => new(200, JsonSerializer.SerializeToUtf8Bytes(value), "application/json; charset=utf-8");

    public static implicit operator HttpReply(string text) => new(200, Encoding.UTF8.GetBytes(text), "text/plain; charset=utf-8");
    public static implicit operator HttpReply(byte[] bytes) => new(200, bytes);
}

/// <summary>A minimal HTTP server for local clients: one request per connection.</summary>
sealed class HttpServer(Func<HttpRequest, Task<HttpReply>> answer)
{
    const int LargestHead = 65_536, LargestBody = 16_777_216;

    public async Task Serve(Socket socket)
    {
        using var stream = new NetworkStream(socket, ownsSocket: true);
        try
        {
            if (await Read(stream).ConfigureAwait(false) is not { } request)
                return;
            var reply = await answer(request).ConfigureAwait(false);
            if (reply.Upgrade is { } serve)
                await Upgrade(stream, request, serve).ConfigureAwait(false);
            else if (reply != HttpReply.Drop)
                await Write(stream, reply, request.Method != "HEAD").ConfigureAwait(false);
        }
        catch (Exception e) when (e is IOException or SocketException or WebSocketException)
        {
            // The client closed the connection.
        }
    }

    [System.Diagnostics.CodeAnalysis.SuppressMessage("Security", "CA5350", Justification = "The WebSocket handshake prescribes it.")]
    static async Task Upgrade(NetworkStream stream, HttpRequest request, Func<WebSocket, Task> serve)
    {
        const string HandshakeSuffix = "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
        string accept =
            Convert.ToBase64String(SHA1.HashData(Encoding.Latin1.GetBytes(request.Headers["Sec-WebSocket-Key"] + HandshakeSuffix)));
        string head =
            $"HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: {accept}\r\n\r\n";
        await stream.WriteAsync(Encoding.Latin1.GetBytes(head)).ConfigureAwait(false);
        using var socket = WebSocket.CreateFromStream(stream, new() { IsServer = true });
        await serve(socket).ConfigureAwait(false);
    }

    static async Task<HttpRequest?> Read(NetworkStream stream)
    {
        var bytes = new byte[LargestHead];
        int count = 0, end;
        while ((end = bytes.AsSpan(0, count).IndexOf("\r\n\r\n"u8)) < 0)
        {
            var more = await stream.ReadAsync(bytes.AsMemory(count)).ConfigureAwait(false);
            if (more == 0)
                return null;
            count += more;
        }
        var lines = Encoding.Latin1.GetString(bytes, 0, end).Split("\r\n");
        var first = lines[0].Split(' ');
        if (first.Length != 3)
            return null;

        var headers = new NameValueCollection();
        foreach (var line in lines.Skip(1))
            if (line.IndexOf(':') is > 0 and var colon)
                headers[line[..colon]] = line[(colon + 1)..].Trim();
        int.TryParse(headers["Content-Length"], NumberStyles.None, null, out var length);
        var body = new byte[Math.Min(length, LargestBody)];
        var start = bytes.AsMemory(end + 4, Math.Min(count - end - 4, body.Length));
        start.CopyTo(body);
        await stream.ReadExactlyAsync(body.AsMemory(start.Length)).ConfigureAwait(false);

        var address = first[1].Split('?', 2);
        var query = HttpUtility.ParseQueryString(address.ElementAtOrDefault(1) ?? "");
        return new HttpRequest(first[0], Uri.UnescapeDataString(address[0]), query, headers, body);
    }

    static async Task Write(NetworkStream stream, HttpReply reply, bool withBody)
    {
        var head = $"HTTP/1.1 {reply.Status} {(System.Net.HttpStatusCode)reply.Status}\r\n"
            + $"Content-Type: {reply.Type}\r\nContent-Length: {reply.Body.Length}\r\nConnection: close\r\n"
            + (reply.Range is { } range ? $"Content-Range: {range}\r\n" : "")
            + (reply.Modified is { } date ? $"Last-Modified: {date:R}\r\n" : "")
            + "\r\n";
        await stream.WriteAsync(Encoding.Latin1.GetBytes(head)).ConfigureAwait(false);
        if (withBody)
            await stream.WriteAsync(reply.Body.AsMemory(0, Math.Min(reply.Cut, reply.Body.Length))).ConfigureAwait(false);
    }
}
