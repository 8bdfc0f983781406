namespace Willowgate.ContentBuilder.Art.Sounds;

/// <summary>One note as the list of sounds gives it. `High` moves the pitch, `Long` is its length in seconds.</summary>
readonly record struct Note(float Frequency, float Long, float Loud, float High);

/// <summary>Six instruments, each a formula of time. Their samples may go beyond 1: the list of sounds levels them.</summary>
static class Instruments
{
    public const int Rate = 44100;
    const float Turn = 2 * MathF.PI;

    /// <summary>How an instrument sounds, and how long it rings when the list does not say.</summary>
    public static readonly Dictionary<string, (Func<Note, float[]> Play, float Long)> All = new()
    {
        ["wood"] = (Wood, .09f),
        ["string"] = (String, .5f),
        ["bell"] = (Bell, .55f),
        ["drum"] = (Drum, .3f),
        ["whoosh"] = (Whoosh, .3f),
        ["flute"] = (Flute, .5f),
    };

    // A wood block: the pitch falls within the first hundredths of a second, with a burst of noise at its start.
    static float[] Wood(Note note)
    {
        var noise = new Random(1);
        double phase = 0;
        return Fill(note, t =>
        {
            phase += note.High * (500 + 400 * MathF.Exp(-t * 75)) / Rate;
            float body = (float)(Math.Sin(Turn * phase) + .35 * Math.Sin(Turn * 2.42 * phase) * Math.Exp(-t * 90));
            return body * MathF.Exp(-t * 60) + .3f * Next(noise) * MathF.Exp(-t * 700);
        });
    }

    // A plucked string (Karplus-Strong): its initial shape, plucked at a fifth of its length, circulates in a delay line of one period
    // and loses its high frequencies.
    static float[] String(Note note)
    {
        float frequency = note.Frequency * note.High, period = Rate / frequency - .5f;
        int size = (int)period + 1;
        var noise = new Random(3);
        var loop = new float[size];
        for (int i = 0; i < size; i++)
        {
            float place = i / (float)size;
            loop[i] = (place < .2f ? place / .2f : (1 - place) / .8f) - .5f + .3f * Next(noise);
        }
        // Low strings ring longer. Interpolating between two samples keeps the note in tune.
        float keep = MathF.Pow(.001f, 1 / (frequency * Math.Clamp(500 / frequency, .9f, 3.2f))), ahead = size - period, last = 0;
        int at = 0;
        return Fill(note, _ =>
        {
            int next = at + 1 < size ? at + 1 : 0;
            float value = loop[at] + ahead * (loop[next] - loop[at]);
            loop[at] = keep * .5f * (value + last);
            last = value;
            at = next;
            return value;
        });
    }

    static float[] Bell(Note note)
    {
        float frequency = note.Frequency * note.High;
        return Fill(note, t =>
            MathF.Sin(Turn * frequency * t) * MathF.Exp(-t * 5)
            + .5f * MathF.Sin(Turn * frequency * 2.76f * t) * MathF.Exp(-t * 9)
            + .22f * MathF.Sin(Turn * frequency * 5.4f * t) * MathF.Exp(-t * 18));
    }

    static float[] Drum(Note note)
    {
        var noise = new Random(5);
        double phase = 0;
        float skin = 0;
        return Fill(note, t =>
        {
            phase += note.High * (50 + 70 * MathF.Exp(-t * 22)) / Rate;
            skin += .22f * (Next(noise) - skin);
            return (float)Math.Sin(Turn * phase) * MathF.Exp(-t * 11) + 1.3f * skin * MathF.Exp(-t * 55);
        });
    }

    // Noise through a band-pass filter that sweeps up and down.
    static float[] Whoosh(Note note)
    {
        var noise = new Random(7);
        float low = 0, band = 0;
        return Fill(note, t =>
        {
            float swell = MathF.Sin(MathF.PI * t / note.Long), window = note.High * (350 + 1500 * swell * swell);
            float step = 2 * MathF.Sin(MathF.PI * window / Rate);
            low += step * band;
            band += step * (Next(noise) - low - .45f * band);
            return band * swell * swell;
        });
    }

    static float[] Flute(Note note)
    {
        var noise = new Random(9);
        float frequency = note.Frequency * note.High, breath = 0;
        double phase = 0;
        return Fill(note, t =>
        {
            phase += frequency * (1 + .005f * MathF.Sin(Turn * 5.2f * t) * MathF.Min(1, t * 3)) / Rate;
            breath += .12f * (Next(noise) - breath);
            float tone = (float)(Math.Sin(Turn * phase) + .22 * Math.Sin(2 * Turn * phase) + .07 * Math.Sin(3 * Turn * phase));
            return (tone + .35f * breath) * MathF.Min(1, t / .06f) * MathF.Min(1, (note.Long - t) / .12f);
        });
    }

    // The ends of every note are faded, so that none begins or stops with a click.
    static float[] Fill(Note note, Func<float, float> at)
    {
        var samples = new float[(int)(note.Long * Rate)];
        int front = Rate / 700, end = Math.Min(samples.Length / 3, Rate / 25);
        for (int i = 0; i < samples.Length; i++)
        {
            float fade = MathF.Min(MathF.Min(1, i / (float)front), MathF.Min(1, (samples.Length - 1 - i) / (float)end));
            samples[i] = at(i / (float)Rate) * note.Loud * fade;
        }
        return samples;
    }

    static float Next(Random random) => random.NextSingle() * 2 - 1;
}
