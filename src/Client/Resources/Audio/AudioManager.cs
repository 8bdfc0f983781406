namespace Willowgate;

/// One piece of music, and any number of short sounds. Each sound that was heard keeps its player for the next time.
public sealed class AudioManager : MonoSingleInstanceDontDestroy<AudioManager>
{
    const int MostSounds = 64;

    readonly Dictionary<string, Stack<SFXPlayer>> _pools = [];
    readonly List<SFXPlayer> _playing = [];
    AudioPlayer? _music;
    float _musicVolume = 1, _effectVolume = 1;
    bool _hasMusic = true;

    /// The piece that plays, or would if music were on.
    public string MusicName { get; private set; } = "";

    public bool HasEffects { get; set; } = true;

    /// A build for reviewers is silent, and so is that of one shop.
    static bool IsSilent => Define.iosAuditPackage || Define.curChannelType == SdkChannelType.Bimro;

    /// A piece that plays already goes on.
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

    /// A volume below 0 is the one that the player has set.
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

    /// The same sound does not play twice at a time.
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

    /// Those that wait get it when they next play.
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

    /// From the first call on the player hears from here, before that from the camera.
    public void SetListenerPos(float x, float y, float z)
    {
        Owner.WorldPosition = new(x, y, z);
        Audio.Listener = Owner;
    }

    /// Back to the pool, unless it waits there already.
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
