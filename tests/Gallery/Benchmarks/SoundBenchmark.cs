using System.Diagnostics;
using System.Numerics.Tensors;
using System.Runtime.InteropServices;

namespace Willowgate.Gallery;

/// <summary>Records what the game really plays, and looks for its sounds in there. `tools/listen` gives it a sound server without a speaker.</summary>
static class SoundBenchmark
{
    /// <summary>Enough for the tunes, and quick to compare.</summary>
    const int Rate = 11025;

    const float Volume = 0.8f;

    /// <summary>The device gives each of its two speakers that part of a sound in the middle.</summary>
    const float Centre = 0.7071f;

    [Benchmark("sound")]
    static void Listen(Bench bench)
    {
        using var game = new Driver(Bench.PlayedWindow with { ClockByHand = false });
        using var recorder = new Recorder();
        game.GoToLoginScreen();
        game.Wait(1);
        if (recorder.Length == 0)
        {
            bench.Fail("nothing is heard; tools/listen brings a sound server");
            return;
        }
        AudioPlayHelper.SetIsPlaySFX(false);
        AudioPlayHelper.SetMusicVol(Volume);
        FindTune(bench, game, recorder, "login", seconds: 6);
        game.Enter();
        AudioPlayHelper.SetIsPlaySFX(false);
        AudioPlayHelper.SetMusicVol(Volume);
        FindTune(bench, game, recorder, "town", seconds: Assets.Load<Sound>("town")!.Length + 3);

        AudioPlayHelper.SetIsPlayMusic(false);
        AudioPlayHelper.SetIsPlaySFX(true);
        AudioPlayHelper.SetSFXVol(Volume);
        FindCue(bench, game, recorder, "reward");
        bench.Count("the loudest sample", recorder.Since(0).Max(MathF.Abs), 0.95);
    }

    /// <summary>Each second of the recording must be where it belongs in the tune, also beyond its end, where it begins anew. On a busy machine the device runs
    /// dry now and then: what follows is late, and one second is torn.</summary>
    static void FindTune(Bench bench, Driver game, Recorder recorder, string name, float seconds)
    {
        const int Late = Rate / 2, Start = 4 * Rate;
        float[] tune = Assets.Load<Sound>(name)!.ToSamples(Rate);
        game.Wait(1);
        int from = recorder.Length;
        game.Wait(seconds + 1);
        float[] heard = recorder.Since(from)[..(int)(seconds * Rate)], whole = [.. tune, .. tune, .. tune];
        List<double> levels = [];
        // Bars recur, so that one second alone could be found in a later one.
        int place = Find(heard.AsSpan(0, Start), whole.AsSpan(0, tune.Length + Start));
        for (int at = 0; at + Rate <= heard.Length; at += Rate, place += Rate)
        {
            var second = heard.AsSpan(at, Rate);
            int first = Math.Max(place - Late, 0), found = first + Find(second, whole.AsSpan(first, Rate + 2 * Late));
            var expected = whole.AsSpan(found, Rate);
            if (Likeness(second, expected) <= 0.95)
                continue;
            place = found;
            levels.Add(20 * Math.Log10(TensorPrimitives.Norm(second) / (Volume * Centre * TensorPrimitives.Norm(expected))));
        }
        bench.Count($"seconds of {seconds:0} that are not in the tune {name}", (int)seconds - levels.Count, (int)seconds / 3);
        bench.Count("their level against the tune's", Math.Abs(levels.DefaultIfEmpty(99).Average()), 0.5, "dB");
    }

    /// <summary>The second time: the first waits for the file.</summary>
    static void FindCue(Bench bench, Driver game, Recorder recorder, string name)
    {
        float[] cue = Assets.Load<Sound>(name)!.ToSamples(Rate);
        AudioPlayHelper.PlaySFX(name);
        game.Wait(2);
        int from = recorder.Length;
        AudioPlayHelper.PlaySFX(name);
        game.Wait(1.5);
        float[] heard = recorder.Since(from);
        int at = Find(cue, heard);
        bench.Count($"the likeness of the cue {name}, below 1", 1 - Likeness(cue, heard.AsSpan(at, cue.Length)), 0.1);
        bench.Count("from its cause to its sound", at * 1000.0 / Rate, 150, "ms");
    }

    /// <summary>Where the part lies in the whole.</summary>
    static int Find(ReadOnlySpan<float> part, ReadOnlySpan<float> whole)
    {
        double best = double.MinValue, energy = TensorPrimitives.SumOfSquares(whole[..part.Length]);
        int place = 0;
        for (int at = 0; at + part.Length < whole.Length; at++)
        {
            double likeness = TensorPrimitives.Dot(part, whole.Slice(at, part.Length)) / Math.Sqrt(Math.Max(energy, 1e-6));
            if (likeness > best)
                (best, place) = (likeness, at);
            energy += (double)whole[at + part.Length] * whole[at + part.Length] - (double)whole[at] * whole[at];
        }
        return place;
    }

    /// <summary>1 for the same sound at any volume.</summary>
    static double Likeness(ReadOnlySpan<float> one, ReadOnlySpan<float> other) =>
        TensorPrimitives.Norm(one) * TensorPrimitives.Norm(other) is > 0 and var size ? TensorPrimitives.Dot(one, other) / size : 0;

    /// <summary>Keeps what the sound server plays.</summary>
    sealed class Recorder : IDisposable
    {
        readonly Process _process;
        readonly List<byte> _bytes = [];

        public Recorder()
        {
            // Through a shell: where that program is missing, nothing is heard, either.
            string command = $"exec parec --device=@DEFAULT_MONITOR@ --format=float32le --rate={Rate} --channels=1 --latency-msec=10";
            _process = Process.Start(new ProcessStartInfo("sh", ["-c", command]) { RedirectStandardOutput = true })!;
            new Thread(Read) { IsBackground = true }.Start();
        }

        public int Length { get { lock (_bytes) return _bytes.Count / sizeof(float); } }

        public float[] Since(int sample)
        {
            lock (_bytes)
                return MemoryMarshal.Cast<byte, float>(CollectionsMarshal.AsSpan(_bytes)[(sample * sizeof(float))..]).ToArray();
        }

        public void Dispose()
        {
            _process.Kill();
            _process.Dispose();
        }

        void Read()
        {
            byte[] block = new byte[4096];
            while (_process.StandardOutput.BaseStream.Read(block) is > 0 and var count)
                lock (_bytes)
                    _bytes.AddRange(block.AsSpan(0, count));
        }
    }
}
