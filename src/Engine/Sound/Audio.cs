using System.Collections.Concurrent;
using System.Numerics;

namespace Engine;

/// Global audio state: volume, listener and voices.
public static class Audio
{
    const int MaxVoices = 32;

    static readonly List<SoundSource> s_playing = [];
    static readonly ConcurrentQueue<Sound> s_forgotten = new();

    /// The master volume, 0 to 1.
    public static float Volume { get; set; } = 1;

    /// Where sounds in the world are heard from; none = the main camera.
    public static SceneObject? Listener { get; set; }

    /// Plays once at a position in the world.
    public static void PlayAt(Sound sound, Vector3 position)
    {
        var place = new SceneObject(sound.Name) { WorldPosition = position };
        var source = place.Add<SoundSource>();
        (source.Sound, source.Positional) = (sound, true);
        source.Play();
        place.Destroy(sound.Length);
    }

    /// Makes room for one more voice by stopping the oldest that does not loop.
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

    /// The sound was destroyed or collected. Any thread may call.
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
