namespace Willowgate;

/// Plays one music track and any number of sound effects. Each sound's player is pooled for reuse.
public sealed class AudioManager : MonoSingleInstanceDontDestroy<AudioManager>
{
    const int MostSounds = 64;

    readonly Dictionary<string, Stack<SFXPlayer>> _pools = [];
    readonly List<SFXPlayer> _playing = [];
    AudioPlayer? _music;
    float _musicVolume = 1, _effectVolume = 1;
    bool _hasMusic = true;

    /// The track that plays, or would if music were on.
    public string MusicName { get; private set; } = "";

    public bool HasEffects { get; set; } = true;

    /// Review builds are silent, and so is the build of one distribution channel.
    static bool IsSilent => Define.iosAuditPackage || Define.curChannelType == SdkChannelType.Bimro;

    /// A track that is already playing is not restarted.
    public void PlayMusic(string name, SceneObject? parent = null)
    {
        if (IsSilent)
            return;
        MusicName = name;
        if (!_hasMusic || name.Length == 0 || _music.Live()?.m_resourceName == name)
            return;
        ClearMusic();
        _music = CreatePlayer<AudioPlayer>(parent);
        _music.SetVolume(_musicVolume);
        _music.LoadAudio(name);
    }

    /// A negative volume means the player's setting.
    public void PlaySFX(string name, SceneObject? parent = null, float volume = -1)
    {
        // Some have gone with the object on which they played.
        _playing.RemoveAll(static other => !other.IsAlive);
        if (IsSilent || !HasEffects || _playing.Count >= MostSounds)
            return;
        var player = GetSFXPlayer(name);
        if (parent is not null)
            player.Owner.SetParent(parent);
        player.SetVolume(volume < 0 ? _effectVolume : volume);
        _playing.Add(player);
        player.LoadAudio(name);
    }

    /// Does nothing while the same sound is playing.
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

    /// Pooled players get the volume when they next play.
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

    /// Sets the listener position; until the first call it is the camera's.
    public void SetListenerPos(float x, float y, float z)
    {
        Owner.WorldPosition = new(x, y, z);
        Audio.Listener = Owner;
    }

    /// Returns the player to the pool, unless it is there already.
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
