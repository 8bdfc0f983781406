using System.Globalization;

namespace Willowgate.ContentBuilder.Art.Sounds;

/// <summary>Synthesises a list of cues and tunes. `content/art/sounds/Base.txt` explains the format.</summary>
sealed class SoundList
{
    // Peaks stay below half of full scale (-6 dB), with headroom for compression error.
    const float Peak = .45f;

    // In LUFS. That of a cue is its loudest moment, unless the list gives another; that of a tune holds for the whole.
    const float CueLoudness = -22, TuneLoudness = -28;

    public Dictionary<string, (float[] Samples, int Rate)> Sounds { get; } = [];

    public SoundList(string file)
    {
        string[] lines = File.ReadAllLines(file);
        for (int i = 0; i < lines.Length; i++)
            try
            {
                string[] parts = lines[i].Split(':', 2, StringSplitOptions.TrimEntries);
                string[] head = parts[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
                if (head.Length == 0 || head[0].StartsWith('#'))
                    continue;
                if (head[0] == "cue")
                    Sounds[head[1]] = (Cue(parts[1], head.Length > 2 ? Number(head[2]) : CueLoudness), Instruments.Rate);
                else if (head[0] == "tune")
                {
                    int first = i + 1;
                    while (i + 1 < lines.Length && lines[i + 1].StartsWith(' '))
                        i++;
                    Sounds[head[1]] = (Half(Tune(Number(head[2]), lines[first..(i + 1)])), Instruments.Rate / 2);
                }
                else
                    throw new FormatException($"'{head[0]}' is not known");
            }
            catch (Exception e) when (e is FormatException or KeyNotFoundException or IndexOutOfRangeException
                or InvalidOperationException or OverflowException)
            {
                throw new FormatException($"{file}({i + 1}): {(e is IndexOutOfRangeException ? "something is missing" : e.Message)}");
            }
    }

    // "string D4; string G4 at=.1 loud=.8"
    static float[] Cue(string text, float loudness)
    {
        var parts = new List<(float At, float[] Samples)>();
        foreach (string part in text.Split(';'))
        {
            string[] words = part.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            var (play, length) = Instruments.All[words[0]];
            float at = 0;
            var note = new Note(0, length, 1, 1);
            foreach (string word in words[1..])
                if (word.Split('=') is [var name, var value])
                {
                    float number = Number(value);
                    switch (name)
                    {
                        case "at": at = number; break;
                        case "long": note = note with { Long = number }; break;
                        case "loud": note = note with { Loud = number }; break;
                        case "high": note = note with { High = number }; break;
                        default: throw new FormatException($"'{name}' is not known");
                    }
                }
                else
                    note = note with { Frequency = Pitch(word) };
            parts.Add((at, play(note)));
        }
        var whole = new float[parts.Max(part => (int)(part.At * Instruments.Rate) + part.Samples.Length)];
        foreach (var (at, samples) in parts)
            Add(whole, (int)(at * Instruments.Rate), samples);
        return Level(whole, loudness, Loudness.Moment);
    }

    // Mixes the voices, bar by bar. Notes that ring past the end wrap to the beginning, so that the tune loops.
    static float[] Tune(float beats, string[] voices)
    {
        var scores = voices.Select(voice => voice.Split(':', 2)).ToArray();
        int bars = scores.Max(score => Bars(score[1]).Length);
        float bar = 4 * 60 / beats;
        var whole = new float[(int)(bars * bar * Instruments.Rate)];
        foreach (string[] score in scores)
        {
            string[] head = score[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            float loud = Number(head[1]);
            string[] written = Bars(score[1]);
            for (int i = 0; i < bars; i++)
            {
                string[] notes = written[i % written.Length].Split(' ', StringSplitOptions.RemoveEmptyEntries);
                for (int k = 0; k < notes.Length; k++)
                {
                    if (notes[k] is "." or "-")
                        continue;
                    int held = 1;
                    while (k + held < notes.Length && notes[k + held] == "-")
                        held++;
                    // The first beat is stressed, and no two notes are struck quite alike.
                    float stress = loud * (k == 0 ? 1 : .78f + .12f * ((i * 7 + k * 5) % 4) / 3), length = held * bar / notes.Length;
                    var (play, ring) = Instruments.All[head[0]];
                    bool blown = head[0] == "flute";
                    float seconds = blown ? length + .1f : MathF.Max(ring, MathF.Min(2.6f, length * 2.5f));
                    var note = new Note(notes[k] == "x" ? 0 : Pitch(notes[k]), seconds, stress, 1);
                    Add(whole, (int)((i + k / (float)notes.Length) * bar * Instruments.Rate), play(note));
                }
            }
        }
        return Level(Echo(whole), TuneLoudness, whole.Length);
    }

    static string[] Bars(string score) => score.Split('|', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);

    static void Add(float[] whole, int at, float[] samples)
    {
        for (int i = 0; i < samples.Length; i++)
            whole[(at + i) % whole.Length] += samples[i];
    }

    // Reverb: dull echoes, each later and quieter.
    static float[] Echo(float[] dry)
    {
        var wet = (float[])dry.Clone();
        foreach (var (seconds, loud) in new[] { (.031f, .20f), (.073f, .16f), (.131f, .13f), (.211f, .10f), (.317f, .07f) })
        {
            int late = (int)(seconds * Instruments.Rate);
            float soft = 0;
            for (int i = 0; i < dry.Length; i++)
            {
                soft += .3f * (dry[(i - late + dry.Length) % dry.Length] - soft);
                wet[i] += loud * soft;
            }
        }
        return wet;
    }

    // Tunes are long and have little above 10 kHz: every second sample will do.
    static float[] Half(float[] samples)
    {
        var half = new float[samples.Length / 2];
        for (int i = 0; i < half.Length; i++)
            half[i] = .5f * samples[2 * i] + .25f * (samples[2 * i + 1] + samples[(2 * i - 1 + samples.Length) % samples.Length]);
        return half;
    }

    // Brings the loudest window of that many samples to the given loudness, unless a peak forbids it.
    static float[] Level(float[] samples, float loudness, int window)
    {
        float gain = MathF.Min(Peak / samples.Max(MathF.Abs), MathF.Pow(10, (loudness - Loudness.Of(samples, window)) / 20));
        for (int i = 0; i < samples.Length; i++)
            samples[i] *= gain;
        return samples;
    }

    static float Number(string text) => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);

    // "A4" is 440 Hz.
    static float Pitch(string note)
    {
        int step = "C D EF G A B".IndexOf(note[0]);
        if (step < 0 || note.Length != 2)
            throw new FormatException($"'{note}' is no note");
        return 440 * MathF.Pow(2, (step - 9) / 12f + (note[1] - '4'));
    }
}
