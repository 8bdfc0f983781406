namespace Willowgate.ContentBuilder.Art.Sounds;

/// <summary>Loudness as the ear hears it, in LUFS (ITU-R BS.1770): bells and flutes count more than drums of the same energy.</summary>
static class Loudness
{
    /// <summary>The 0.4 seconds over which a momentary loudness is measured.</summary>
    public const int Moment = Instruments.Rate * 2 / 5;

    /// <summary>That of the loudest window of that many samples.</summary>
    public static float Of(float[] samples, int window)
    {
        const int Steps = 8;
        float[] heard = Filter(Filter(samples, Shelf()), LowCut());
        double most = 0;
        for (int from = 0; from == 0 || from + window <= samples.Length; from += Math.Max(window / Steps, 1))
        {
            double sum = 0;
            foreach (float sample in heard.AsSpan(from, Math.Min(window, samples.Length - from)))
                sum += sample * sample;
            most = Math.Max(most, sum / window);
        }
        return (float)(-0.691 + 10 * Math.Log10(most));
    }

    // The head makes what is above 1.5 kHz about 4 dB louder.
    static double[] Shelf()
    {
        const double Gain = 1.5848647, Edge = 1.2587209, Q = 0.7071752;
        double k = Math.Tan(Math.PI * 1681.9745 / Instruments.Rate), all = 1 + k / Q + k * k;
        return [(Gain + Edge * k / Q + k * k) / all, 2 * (k * k - Gain) / all, (Gain - Edge * k / Q + k * k) / all,
            2 * (k * k - 1) / all, (1 - k / Q + k * k) / all];
    }

    // The lowest frequencies are hardly heard.
    static double[] LowCut()
    {
        const double Q = 0.5003270;
        double k = Math.Tan(Math.PI * 38.135471 / Instruments.Rate), all = 1 + k / Q + k * k;
        return [1, -2, 1, 2 * (k * k - 1) / all, (1 - k / Q + k * k) / all];
    }

    static float[] Filter(float[] samples, double[] factors)
    {
        var filtered = new float[samples.Length];
        double in1 = 0, in2 = 0, out1 = 0, out2 = 0;
        for (int i = 0; i < samples.Length; i++)
        {
            double value = factors[0] * samples[i] + factors[1] * in1 + factors[2] * in2 - factors[3] * out1 - factors[4] * out2;
            (in2, in1, out2, out1) = (in1, samples[i], out1, value);
            filtered[i] = (float)value;
        }
        return filtered;
    }
}
