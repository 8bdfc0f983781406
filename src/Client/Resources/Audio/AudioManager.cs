namespace Willowgate;

/// One piece of music, and any number of short sounds.
public sealed class AudioManager : MonoSingleInstanceDontDestroy<AudioManager>
{
    readonly List<SoundSource> _effects = [];
    SoundSource? _music;
    string _coming = "";
    float _musicVolume = 1, _effectVolume = 1;
    bool _hasMusic = true;

    /// The piece that plays, or would if music were on.
    public string MusicName { get; private set; } = "";

    public bool HasEffects { get; set; } = true;

    /// A build for reviewers is silent, and so is that of one shop.
    static bool IsSilent => Define.iosAuditPackage || Define.curChannelType == SdkChannelType.Bimro;

    /// Begins anew only when another piece plays or is on its way, or none.
    public async void PlayMusic(string name)
    {
        if (IsSilent || (name == MusicName && (name == _coming || _music is { Playing: true })))
            return;
        MusicName = name;
        _music?.Stop();
        if (!_hasMusic)
            return;
        _coming = name;
        var sound = await SoundFiles.Load(name);
        // Another piece may have been asked for meanwhile, or silence.
        if (name != _coming)
            return;
        _coming = "";
        if (sound is null || !IsAlive)
            return;
        _music ??= NewSource("music");
        (_music.Sound, _music.Volume, _music.Loop) = (sound, _musicVolume, true);
        _music.Play();
    }

    public void StopMusic()
    {
        _music?.Stop();
        MusicName = _coming = "";
    }

    public void Pause() => _music?.Pause();

    /// A volume below 0 is the one that the player has set.
    public async void PlaySFX(string name, float volume = -1)
    {
        if (IsSilent || !HasEffects || await SoundFiles.Load(name) is not { } sound || !IsAlive)
            return;
        var source = _effects.Find(static source => !source.Playing);
        if (source is null)
            _effects.Add(source = NewSource("effect"));
        (source.Sound, source.Volume) = (sound, volume < 0 ? _effectVolume : volume);
        source.Play();
    }

    /// The same sound does not play twice at a time.
    public void PlaySFXOnce(string name, float volume)
    {
        foreach (var source in _effects)
            if (source.Playing && source.Sound?.Name == name)
                source.Stop();
        PlaySFX(name, volume);
    }

    public void ClearSFX() => _effects.ForEach(static source => source.Stop());

    public void SetMusicVolume(float volume)
    {
        _musicVolume = volume;
        if (_music is not null)
            _music.Volume = volume;
    }

    public void SetSFXVolume(float volume)
    {
        _effectVolume = volume;
        foreach (var source in _effects)
            source.Volume = volume;
    }

    public void SetIsPlayerMusic(bool on)
    {
        _hasMusic = on;
        if (on && MusicName.Length > 0)
            PlayMusic(MusicName);
        else if (!on)
        {
            _music?.Stop();
            _coming = "";
        }
    }

    SoundSource NewSource(string name) => new SceneObject(name, Owner).Add<SoundSource>();
}
