/*
 * Checks the packet format and the buffers below it. Packets are flushed to fixed hex texts and
 * read back through a BufferHandler, RingBuffer is compared with a Queue, and LineBuffer writes a
 * row of values that must be read in the same order.
 */
namespace Willowgate.Tests.Net;

public class PacketTests
{
    [Theory]
    [InlineData(153, "", "0000000A000000770099")]
    [InlineData(4368, "0801", "0000000C0000000011100801")]
    [InlineData(-4368, "02", "0000000B00000079EEF002")]
    public void A_packet_flushes_to_its_wire_form(short code, string body, string wire)
    {
        // The first four bytes are a big-endian length of the whole packet: 0000000C is 12, of
        // which the head takes 10, with the code as its last two, and the body 2.
        var packet = new Packet(code);
        packet.WriteByteArray(Convert.FromHexString(body));
        packet.Flush();
        // A second Flush must not add another head.
        packet.Flush();
        Assert.Equal(wire, Convert.ToHexString(packet.Unread.Span));

        var read = new Packet();
        read.ReadFromBuffer(Holding(wire));
        read.checkPacket();
        Assert.Equal((code, body, true), (read.Code, Convert.ToHexString(read.Unread.Span), read.Validity));
    }

    /// <summary>
    /// A huge length, one byte above 1 MiB, and 9, which is less than the head of 10 bytes alone.
    /// </summary>
    [Theory]
    [InlineData("7FFFFFFF000000000001")]
    [InlineData("00100001000000000001")]
    [InlineData("00000009000000000001")]
    public void An_impossible_length_is_refused(string head) => Assert.Throws<WireException>(() => new Packet().ReadFromBuffer(Holding(head)));

    [Fact]
    public void A_small_ring_buffer_behaves_like_a_queue()
    {
        var (ring, queue, random) = (new RingBuffer(4, 3), new Queue<byte>(), new Random(1));
        for (int i = 0; i < 5000; i++)
        {
            byte[] bytes = new byte[random.Next(6)];
            random.NextBytes(bytes);
            ring.WriteByteArray(bytes);
            Array.ForEach(bytes, queue.Enqueue);
            // Reads outnumber writes slightly on average, so the buffer often runs empty, where
            // ReadByte must return 0.
            for (int reads = random.Next(7); reads > 0; reads--)
                Assert.Equal(queue.TryDequeue(out byte next) ? next : 0, ring.ReadByte());
            Assert.Equal(queue.Count, ring.DataSize);
        }
    }

    [Fact]
    public void Numbers_and_texts_have_the_peers_encoding()
    {
        var buffer = new LineBuffer(1, 1);
        buffer.WriteInt16Le(-2);
        buffer.WriteInt32Be(0x01020304);
        buffer.WriteFloat64Be(-2);
        // The length counts bytes, not characters. Unlike standard UTF-8, U+007F takes two bytes,
        // C1 BF, and the emoji below takes three for each half of its surrogate pair.
        buffer.WriteStringBe("é\u007F");
        buffer.WriteStringLe("😀");
        buffer.WriteLine("ab", 10);
        buffer.WriteByteArray("c");
        // 33,000 bytes, more than a signed two-byte length can hold. The refused text must leave
        // no trace in the buffer, as the next check shows.
        Assert.Throws<ArgumentException>(() => buffer.WriteStringBe(new string('柳', 11_000)));

        Assert.Equal("FEFF 01020304 C000000000000000 0004C3A9C1BF 0600EDA0BDEDB880 61620A 63".Replace(" ", ""), Convert.ToHexString(buffer.Unread.Span));
        Assert.Equal((-2, 0x01020304, -2.0), (buffer.ReadInt16Le(), buffer.ReadInt32Be(), buffer.ReadFloat64Be()));
        // Byte 10 ends a line and is not returned; the last text has no end mark and stops with
        // the data.
        Assert.Equal(["é\u007F", "😀", "ab", "c"], [buffer.ReadStringBe(), buffer.ReadStringLe(), buffer.ReadLine(10), buffer.ReadLine(10)]);
    }

    static BufferHandler Holding(string hex) => new(Convert.FromHexString(hex), hex.Length / 2, hex.Length / 2);
}
