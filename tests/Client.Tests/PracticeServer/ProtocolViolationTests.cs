using System.Net.Sockets;
using Willowgate.PracticeServer;

namespace Willowgate.Tests.PracticeServers;

public class ProtocolViolationTests
{
    const string Identity = "3000 0100  00 01 01000000  0700616E64726F6964  0000 0000 0000 0000  00000000 0000 00000000 0000 00000000 00 08000000";

    [Theory]
    [InlineData("0C00 0500 0800 454E 08011002", "before the identity")]         // 20037 with an empty body
    [InlineData(Identity + "0800 0500 0400 2427", "came to the game gateway")]  // 10020, the login server's heartbeat
    [InlineData(Identity + "0800 0500 0400 3930", "no message")]                // 12345
    [InlineData(Identity + "0C00 0500 0800 3D4E 08017805", "1 unknown fields")]
    [InlineData(Identity + "0A00 0500 0600 3D4E 0A00", "broke the rules")]      // a text where the time belongs
    [InlineData(Identity + "0800 0600 0400 3D4E", "broke the rules")]           // a command that only the server sends
    [InlineData(Identity + "0800 0500 0900 3D4E", "broke the rules")]
    [InlineData("0300 05", "broke the rules")]
    [InlineData("0400 0100", "broke the rules")]
    public void The_server_records_protocol_violations(string bytes, string error)
    {
        using var server = Server.Start(new() { Print = _ => { }, Features = [] });
        using var client = new TcpClient();
        client.Connect(server.GameGateway);
        client.GetStream().Write(Bytes(bytes));
        Assert.True(SpinWait.SpinUntil(() => server.Record.Errors.Length > 0, 60_000));
        Assert.Contains(error, Assert.Single(server.Record.Errors));
    }

    static byte[] Bytes(string hex) => Convert.FromHexString(hex.Replace(" ", ""));
}
