namespace Willowgate.Tests.Net;

public class DamageTests
{
    const int Frames = 500_000;     // at each end
    const long Most = 10_000_000;

    /// <summary>A million frames with bytes changed, lost or added, half of them at the client's end, half at the server's: each is parsed or rejected,
    /// quickly and with little memory.</summary>
    [Theory]
    [InlineData(FrameCommand.BufferAck, Frame.Largest)]
    [InlineData(FrameCommand.BufferReq, Frame.LargestRequest)]
    public void Damaged_frames_are_parsed_or_rejected_safely(FrameCommand command, int largest)
    {
        var ids = WireModel.Schema.Ids.Where(id => id.Class != null).ToList();
        var refused = 0;
        Parallel.For(0, 4, part =>
        {
            var random = new Random(part);
            var sound = ids.Select(id => Frame.Write(command, (IMessage)WireModel.Random(id.Class!, random)).ToArray()).ToList();
            for (var i = 0; i < Frames / 4; i++)
            {
                var before = GC.GetAllocatedBytesForCurrentThread();
                if (!Read(Damage(sound[random.Next(sound.Count)], random), largest))
                    Interlocked.Increment(ref refused);
                Assert.True(GC.GetAllocatedBytesForCurrentThread() - before < Most);
            }
        });
        Assert.InRange(refused, Frames / 10, Frames * 9 / 10);
    }

    static byte[] Damage(byte[] sound, Random random)
    {
        var frame = new List<byte>(sound);
        for (var count = random.Next(1, 4); count > 0; count--)
        {
            var at = random.Next(frame.Count);
            switch (random.Next(4))
            {
                case 0: frame.Insert(at, (byte)random.Next(256)); break;
                case 1 when frame.Count > 1: frame.RemoveAt(at); break;
                default: frame[at] = (byte)random.Next(256); break;
            }
        }
        return [.. frame];
    }

    /// <summary>False: a protocol error. Anything else that is thrown fails the test.</summary>
    static bool Read(byte[] bytes, int largest)
    {
        var reader = new FrameReader(largest);
        reader.Add(bytes);
        try
        {
            while (reader.Next(out var frame))
                MessageTable.New(frame.Id)?.ReadFrom(frame.Body);
            return true;
        }
        catch (WireException)
        {
            return false;
        }
    }

    /// <summary>The worst case for one frame: as many empty records as it holds.</summary>
    [Fact]
    public void Parsing_a_frame_uses_bounded_memory()
    {
        foreach (var type in WireModel.Schema.Classes.Where(type => type.Id != 0))
            foreach (var field in type.Fields.Where(field => field.IsRepeated && field.IsRecord && field.Key < 128))
            {
                var body = new byte[Frame.Largest / 2 * 2];
                for (var at = 0; at < body.Length; at += 2)
                    body[at] = (byte)field.Key;
                var before = GC.GetAllocatedBytesForCurrentThread();
                MessageTable.New(type.Id)!.ReadFrom(body);
                Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, Most);
            }
    }
}
