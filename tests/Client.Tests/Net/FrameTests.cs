/*
 * Compares the frames that Frame writes with fixed hex texts, sends the largest request through
 * FrameReader in pieces, converts positions both ways, and drops a FrameLink over a local socket.
 * The tests share no state.
 */
using System.Net;
using System.Net.Sockets;

namespace Willowgate.Tests.Net;

public class FrameTests
{
    [Fact]
    public void A_request_has_a_frame_header_and_a_packet_header()
    {
        // Numbers are little endian, and each length counts its own header: 0B00 0500 0700 F12E is
        // a frame of 11 bytes, command 5, a packet of 7 bytes and id 12017.
        Assert.Equal("0800050004002427", Hex(Frame.Write(FrameCommand.BufferReq, new c2ls_heart())));
        Assert.Equal("0B0005000700F12EABCDEF", Hex(Frame.Write(FrameCommand.BufferReq, 12017, [0xAB, 0xCD, 0xEF])));
        Assert.Equal("04000200", Hex(Frame.Write(FrameCommand.InformationAck, [])));
    }

    static string Hex(ArraySegment<byte> bytes) => Convert.ToHexString(bytes);

    /// <summary>The last byte of the largest request still arrives; one more is refused before anything is sent.</summary>
    [Fact]
    public void A_request_has_a_maximum_size()
    {
        var request = new c2ls_announcement();
        // 2 + 1 + 3 + 32755 + 2 bytes make a body of 32763, and the two headers add 8.
        request.ReadFrom([8, 1, 0x7A, .. Number(32755), .. new byte[32755], 0x70, 1]);
        var frame = Frame.Write(FrameCommand.BufferReq, request);
        Assert.Equal(32771, frame.Count);

        var reader = new FrameReader(Frame.LargestRequest);
        foreach (var part in frame.ToArray().Chunk(1000))
        {
            Assert.False(reader.Next(out _));
            reader.Add(part);
        }
        Assert.True(reader.Next(out var whole));
        Assert.Equal((c2ls_announcement.Id, 32763), (whole.Id, whole.Body.Length));

        // ReadFrom adds to what the request already holds, so the body now exceeds the limit.
        request.ReadFrom([0x70, 1]);
        Assert.Throws<ArgumentException>(() => Frame.Write(FrameCommand.BufferReq, request));
    }

    /// <summary>
    /// A varint of exactly three bytes, low seven bits first: 32755 becomes F3 FF 01. It holds
    /// values up to 2,097,151.
    /// </summary>
    static byte[] Number(int value) => [(byte)(value | 128), (byte)(value >> 7 | 128), (byte)(value >> 14)];

    [Theory]
    [InlineData(1.5f, 2, -0.25f, 150000, -25000, 200000)]
    [InlineData(0.000019f, 0, -0.000019f, 1, -1, 0)]
    public void A_wire_position_has_its_height_last(float x, float y, float z, int serverX, int serverY, int serverZ)
    {
        // One unit is 0.00001, and the rest is cut off towards zero: 1.9 units become 1, and -1.9
        // become -1.
        Vector3SCChange.C2S(x, y, z, out var a, out var b, out var c);
        Assert.Equal((serverX, serverY, serverZ), (a, b, c));
        Assert.True(Vector3.Distance(new(x, y, z), Vector3SCChange.S2C(a, b, c)) < 0.00002f);
    }

    /// <summary>The practice server sends what a lost connection kept back again after the reconnect.</summary>
    [Fact]
    public void A_dropped_link_is_closed_at_once()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        socket.Connect(listener.LocalEndpoint);
        var link = new FrameLink(socket, Frame.LargestRequest);
        Assert.True(link.IsOpen);
        link.Drop();
        Assert.False(link.IsOpen);
    }
}
