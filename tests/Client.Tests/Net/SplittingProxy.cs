using System.Net;
using System.Net.Sockets;

namespace Willowgate.Tests.Net;

/// <summary>A proxy between client and server that passes the bytes on in pieces of any size.</summary>
sealed class SplittingProxy : IDisposable
{
    readonly TcpListener _listener = new(IPAddress.Loopback, 0);

    public SplittingProxy(IPEndPoint server, int seed)
    {
        _listener.Start();
        _ = Serve(server, new Random(seed));
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    public void Dispose() => _listener.Dispose();

    async Task Serve(IPEndPoint server, Random random)
    {
        using var client = await _listener.AcceptTcpClientAsync().ConfigureAwait(false);
        using var other = new TcpClient { NoDelay = true };
        client.NoDelay = true;
        await other.ConnectAsync(server).ConfigureAwait(false);
        await Task.WhenAny(
            Cut(client.GetStream(), other.GetStream(), new Random(random.Next())),
            Cut(other.GetStream(), client.GetStream(), new Random(random.Next()))).ConfigureAwait(false);
    }

    static async Task Cut(NetworkStream from, NetworkStream to, Random random)
    {
        var bytes = new byte[4096];
        for (int count; (count = await from.ReadAsync(bytes).ConfigureAwait(false)) > 0;)
            for (int at = 0, piece; at < count; at += piece)
            {
                piece = Math.Min(random.Next(3) == 0 ? random.Next(1, 4) : random.Next(1, 300), count - at);
                await to.WriteAsync(bytes.AsMemory(at, piece)).ConfigureAwait(false);
            }
    }
}
