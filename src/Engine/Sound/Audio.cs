using System.Collections.Concurrent;
using System.Numerics;

namespace Engine;

/// <summary>Global audio state: volume, listener and voices.</summary>
public static class Audio
{
    const int MaxVoices = 32;

    static readonly List<SoundSource> s_playing = [];
    static readonly ConcurrentQueue<Sound> s_forgotten = new();

    /// <summary>The master volume, 0 to 1.</summary>
    public static float Volume { get; set; } = 1;

    /// <summary>Where sounds in the world are heard from; none = the main camera.</summary>
    public static SceneObject? Listener { get; set; }

    /// <summary>Plays once at a position in the world.</summary>
    public static void PlayAt(Sound sound, Vector3 position)
    {
        var place = new SceneObject(sound.Name) { WorldPosition = position };
        var source = place.Add<SoundSource>();
        (source.Sound, source.Positional) = (sound, true);
        source.Play();
        place.Destroy(sound.Length);
    }

    /// <summary>Makes room for one more voice by stopping the oldest that does not loop.</summary>
    internal static bool Admit(SoundSource source)
    {
        if (s_playing.Count >= MaxVoices)
        {
            int oldest = s_playing.FindIndex(static other => !other.Loop);
            if (oldest < 0)
                return false;
            s_playing[oldest].Stop();
        }
        s_playing.Add(source);
        return true;
    }

    internal static void Leave(SoundSource source) => s_playing.Remove(source);

    internal static void Update()
    {
        Platform.Sound.Update();
        for (int i = s_playing.Count - 1; i >= 0; i--)
            s_playing[i].Follow();
        while (s_forgotten.TryDequeue(out var sound))
            Platform.Sound.Free(sound);
    }

    /// <summary>The sound was destroyed or collected. Any thread may call.</summary>
    internal static void Forget(Sound sound) => s_forgotten.Enqueue(sound);

    internal static void Reset()
    {
        while (s_playing.Count > 0)
            s_playing[^1].Stop();
        Update();
        (Volume, Listener) = (1, null);
        (Microphone.Substitute, SoundStream.Monitor) = (null, null);
    }
}
