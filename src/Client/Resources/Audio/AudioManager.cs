namespace Willowgate;

/// <summary>Plays one music track and any number of sound effects. Each sound's player is pooled for reuse.</summary>
public sealed class AudioManager : MonoSingleInstanceDontDestroy<AudioManager>
{
    const int MostSounds = 64;

    /// <summary>Equal sounds that start within this time would only add up to a louder one, and clip.</summary>
    const double EqualSoundSeconds = 0.05;

    const float MusicFadeSeconds = 0.4f;

    /// <summary>Up to the near distance a sound has its full volume, beyond the far one it is silent.</summary>
    const float NearCells = 3, FarCells = 18;

    readonly Dictionary<string, Stack<SFXPlayer>> _pools = [];
    readonly List<SFXPlayer> _playing = [];
    AudioPlayer? _music;
    float _musicVolume = LocallySaveFile.instance.SoundVolume, _effectVolume = LocallySaveFile.instance.SfxVolume;
    bool _hasMusic = true;

    /// <summary>The track that was asked for last, even if it was stopped since or music is off.</summary>
    public string MusicName { get; private set; } = "";

    public bool HasEffects { get; set; } = true;

    /// <summary>Review builds are silent, and so is the build of one distribution channel.</summary>
    static bool IsSilent => Define.iosAuditPackage || Define.curChannelType == SdkChannelType.Bimro;

    /// <summary>A track that is already playing is not restarted.</summary>
    public void PlayMusic(string name, SceneObject? parent = null)
    {
        if (IsSilent)
            return;
        MusicName = name;
        if (!_hasMusic || name.Length == 0 || _music.Live()?.m_resourceName == name)
            return;
        _music.Live()?.FadeOut(MusicFadeSeconds);
        _music = CreatePlayer<AudioPlayer>(parent);
        _music.SetVolume(_musicVolume);
        _music.LoadAudio(name);
    }

    /// <summary>A negative volume means the player's setting. A sound that starts at the same moment as an equal one is left out.</summary>
    public void PlaySFX(string name, SceneObject? parent = null, float volume = -1) => Start(name, parent, volume);

    /// <summary>As heard from that distance. `pitch` is 1 for the sound as it was recorded.</summary>
    internal void PlaySFXFrom(float distance, string name, float pitch)
    {
        float near = NearCells * Define.MapGridX, far = FarCells * Define.MapGridX;
        Start(name, null, -1, 1 - Math.Clamp((distance - near) / (far - near), 0, 1), pitch);
    }

    void Start(string name, SceneObject? parent, float volume, float nearness = 1, float pitch = 1)
    {
        // Some have gone with the object on which they played.
        _playing.RemoveAll(static other => !other.IsAlive);
        if (IsSilent || !HasEffects || _playing.Count >= MostSounds || nearness == 0)
            return;
        foreach (var other in _playing)
            if (other.m_resourceName == name && Clock.Real - other.Began < EqualSoundSeconds)
            {
                // The nearer one is heard.
                other.Nearness = Math.Max(other.Nearness, nearness);
                return;
            }
        var player = GetSFXPlayer(name);
        if (parent is not null)
            player.Owner.SetParent(parent);
        (player.Began, player.Nearness, player.Pitch) = (Clock.Real, nearness, pitch);
        player.SetVolume(volume < 0 ? _effectVolume : volume);
        _playing.Add(player);
        player.LoadAudio(name);
    }

    /// <summary>Ends the same sound, if it is still playing, and starts it anew.</summary>
    public void PlaySFXOnce(string name, SceneObject? parent = null, float volume = -1)
    {
        if (!IsSilent && HasEffects)
            _playing.Find(player => player.m_resourceName == name)?.Destroy();
        PlaySFX(name, parent, volume);
    }

    public void StopMusic(string name)
    {
        if (_music.Live()?.m_resourceName == name)
            ClearMusic();
    }

    public void Pause() => _music.Live()?.Pause();

    public void ClearMusic()
    {
        _music.Live()?.Destroy();
        _music = null;
    }

    public void ClearSFX()
    {
        foreach (var player in _playing)
            player.Destroy();
        _playing.Clear();
        foreach (var pool in _pools.Values)
            while (pool.TryPop(out var player))
                player.Destroy();
    }

    public void Clear()
    {
        ClearMusic();
        ClearSFX();
    }

    public void SetMusicVolume(float volume)
    {
        _musicVolume = volume;
        _music.Live()?.SetVolume(volume);
    }

    /// <summary>Pooled players get the volume when they next play.</summary>
    public void SetSFXVolume(float volume)
    {
        _effectVolume = volume;
        foreach (var player in _playing)
            player.SetVolume(volume);
    }

    public void SetIsPlayerMusic(bool on)
    {
        _hasMusic = on;
        if (on)
            PlayMusic(MusicName);
        else
            ClearMusic();
    }

    /// <summary>Sets the listener position; until the first call it is the camera's.</summary>
    public void SetListenerPos(float x, float y, float z)
    {
        Owner.WorldPosition = new(x, y, z);
        Audio.Listener = Owner;
    }

    /// <summary>Returns the player to the pool, unless it is there already.</summary>
    internal void StopSFX(SFXPlayer player)
    {
        if (!_playing.Remove(player))
            return;
        player.Owner.Active = false;
        player.Owner.SetParent(Owner);
        _pools[player.m_resourceName].Push(player);
    }

    SFXPlayer GetSFXPlayer(string name)
    {
        if (!_pools.TryGetValue(name, out var pool))
            _pools[name] = pool = new();
        while (pool.TryPop(out var waiting))
            if (waiting.IsAlive)
            {
                waiting.Owner.Active = true;
                return waiting;
            }
        var player = CreatePlayer<SFXPlayer>(null);
        player.Owner.Name = player.m_resourceName = name;
        return player;
    }

    T CreatePlayer<T>(SceneObject? parent) where T : MusicUnitBase, new() => new SceneObject(typeof(T).Name, parent ?? Owner).Add<T>();
}
