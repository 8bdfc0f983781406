namespace Willowgate;

/// <summary>A plain player for music and sounds. It ignores the player's volumes and switches; the
/// game itself uses `AudioManager`.</summary>
[Scripted]
public sealed class AudioTotem : SingletonTotemBehaviour<AudioTotem>
{
    string _currentMusicName = "";

    /// <summary>Numbers the requests, so that a slow load does not replace music that was requested later.</summary>
    int _latestRequest;

    /// <summary>It outlives every scene.</summary>
    public SoundSource AudioSource => Viviri.DontDestroyRuntime.GetOrAdd<SoundSource>();

    public bool Mute { get => AudioSource.Mute; set => AudioSource.Mute = value; }

    public void PlayMusic(string path) => PlayMusic(path, bundle: null);

    /// <summary>Loops; what plays already is not restarted.</summary>
    public void PlayMusic(string path, Bundle? bundle)
    {
        int request = ++_latestRequest;
        if (path != _currentMusicName)
            Viviri.Loader.Load_Async<Sound>(path, Arrived, bundle);

        void Arrived(Sound? clip)
        {
            if (request != _latestRequest || clip is null)
                return;
            AudioSource.Loop = true;
            PlayMusic(clip);
            _currentMusicName = path;
        }
    }

    public void PlayMusic(Sound clip)
    {
        _latestRequest++;
        AudioSource.Sound = clip;
        AudioSource.Play();
    }

    public void StopMusic()
    {
        _latestRequest++;
        AudioSource.Stop();
        _currentMusicName = "";
    }

    /// <summary>Moves with the emitter. Unless it loops, its object is destroyed when the sound ends.</summary>
    public SoundSource PlaySound(Sound clip, SceneObject emitter, float volume = 1, float pitch = 1, bool loop = false) =>
        Play(new SceneObject($"$sound${clip.Name}", emitter), clip, volume, pitch, loop);

    public SoundSource PlaySound(Sound clip, float x, float y, float z, float volume = 1, float pitch = 1, bool loop = false) =>
        Play(new SceneObject($"Audio:{clip.Name}") { Position = new(x, y, z) }, clip, volume, pitch, loop);

    static SoundSource Play(SceneObject at, Sound clip, float volume, float pitch, bool loop)
    {
        var source = at.Add<SoundSource>();
        source.Sound = clip;
        source.Volume = volume;
        source.Pitch = pitch;
        source.Loop = loop;
        source.Play();
        if (!loop)
            at.Destroy(clip.Length / (pitch > 0 ? pitch : 1));
        return source;
    }
}
