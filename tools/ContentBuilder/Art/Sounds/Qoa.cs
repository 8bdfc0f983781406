using System.Buffers.Binary;

namespace Willowgate.ContentBuilder.Art.Sounds;

/// <summary>Writes sound in the "quite OK" format: 3.2 bits per sample. Twenty samples share a scale; each is stored as the residual of a
/// prediction from the previous four.</summary>
static class Qoa
{
    const int Slice = 20, SlicesOfFrame = 256, Frame = Slice * SlicesOfFrame;

    static readonly int[] s_scales = [1, 7, 21, 45, 84, 138, 211, 304, 421, 562, 731, 928, 1157, 1419, 1715, 2048];
    static readonly double[] s_steps = [.75, -.75, 2.5, -2.5, 4.5, -4.5, 7, -7];

    // Steps from -8 to 8 scales, and the nearest of the eight that can be stored.
    static readonly int[] s_nearest = [7, 7, 7, 5, 5, 3, 3, 1, 0, 0, 2, 2, 4, 4, 6, 6, 6];
    static readonly int[][] s_told =
        [.. s_scales.Select(scale => s_steps.Select(step => (int)Math.Round(scale * step, MidpointRounding.AwayFromZero)).ToArray())];

    /// <summary>Predicts the next sample from the last four.</summary>
    struct Predictor
    {
        public Quad History, Weights;

        public readonly int Next
        {
            get
            {
                int sum = 0;
                for (int i = 0; i < 4; i++)
                    sum += History[i] * Weights[i];
                return sum >> 13;
            }
        }

        public void Learn(int sample, int step)
        {
            int turn = step >> 4;
            for (int i = 0; i < 4; i++)
                Weights[i] += History[i] < 0 ? -turn : turn;
            for (int i = 0; i < 3; i++)
                History[i] = History[i + 1];
            History[3] = sample;
        }
    }

    [System.Runtime.CompilerServices.InlineArray(4)]
    struct Quad
    {
        int _first;
    }

    public static byte[] Encode(ReadOnlySpan<float> samples, int rate)
    {
        var file = new MemoryStream();
        Span<byte> word = stackalloc byte[8];
        "qoaf"u8.CopyTo(word);
        BinaryPrimitives.WriteInt32BigEndian(word[4..], samples.Length);
        file.Write(word);

        var guess = new Predictor();
        guess.Weights[2] = -(1 << 13);
        guess.Weights[3] = 1 << 14;
        for (int start = 0; start < samples.Length; start += Frame)
        {
            var frame = samples[start..Math.Min(samples.Length, start + Frame)];
            int slices = (frame.Length + Slice - 1) / Slice;
            Write(1L << 56 | (long)rate << 32 | (long)frame.Length << 16 | (uint)(8 + 16 + slices * 8), word);
            Write(Pack(guess.History), word);
            Write(Pack(guess.Weights), word);
            for (int i = 0; i < frame.Length; i += Slice)
                Write((long)Best(frame[i..Math.Min(frame.Length, i + Slice)], ref guess), word);
        }
        return file.ToArray();

        void Write(long value, Span<byte> word)
        {
            BinaryPrimitives.WriteInt64BigEndian(word, value);
            file.Write(word);
        }
    }

    static long Pack(Quad of)
    {
        long all = 0;
        for (int i = 0; i < 4; i++)
            all = all << 16 | (ushort)of[i];
        return all;
    }

    // Tries every scale and keeps the one that comes nearest to the samples.
    static ulong Best(ReadOnlySpan<float> samples, ref Predictor guess)
    {
        long least = long.MaxValue;
        ulong best = 0;
        var after = guess;
        for (int scale = 0; scale < s_scales.Length; scale++)
        {
            var trial = guess;
            long error = 0;
            ulong slice = (ulong)scale;
            foreach (float sample in samples)
            {
                int wanted = (int)(sample * 32767), expected = trial.Next;
                int steps = (int)Math.Round((wanted - expected) / (double)s_scales[scale], MidpointRounding.AwayFromZero);
                int told = s_nearest[Math.Clamp(steps, -8, 8) + 8], step = s_told[scale][told];
                int got = Math.Clamp(expected + step, short.MinValue, short.MaxValue);
                error += (long)(wanted - got) * (wanted - got);
                if (error >= least)
                    break;
                trial.Learn(got, step);
                slice = slice << 3 | (uint)told;
            }
            if (error >= least)
                continue;
            least = error;
            after = trial;
            best = slice << 3 * (Slice - samples.Length);
        }
        guess = after;
        return best;
    }
}
