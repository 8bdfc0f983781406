using System.Net;
using System.Net.Sockets;

namespace Willowgate.Tests.Framework;

public sealed class UtilityTests : ClientTest
{
    [Fact]
    public void Checksums_match_their_published_values()
    {
        Assert.Equal(0x0376E6E7u, FrameChecksum.Crc32("123456789"u8));
        // The SHA-1 of "1" begins with 35 6a 19 2b.
        Assert.StartsWith("531062543", GatewayClient.Auth2FA(59));
    }

    [Fact]
    public void The_log_host_gets_the_newest_lines_from_before_the_start()
    {
        using var host = new TcpListener(IPAddress.Loopback, 0);
        host.Start();
        var sender = new Debuger { Host = "127.0.0.1", Port = ((IPEndPoint)host.LocalEndpoint).Port };
        for (int i = 0; i <= 1000; i++)
            sender.LogError($"<{i}>");
        sender.Start();
        using var reader = new StreamReader(host.AcceptTcpClient().GetStream());
        sender.Stop();
        string received = reader.ReadToEnd();
        Assert.DoesNotContain("<0>", received);
        Assert.Matches(@"UtilityTests,\d+,LogError\],<1>.*<1000>$", received);
    }
}
