namespace Willowgate;

/// Plays one clip, which it loads by name the first time.
public abstract class MusicUnitBase : UnitBase
{
    SoundClipCreater? _creater;

    protected SoundSource m_source { get; private set; } = null!;

    protected override void OnCreated() => m_source = Owner.Add<SoundSource>();

    public override void InitResource(string name, Action<bool>? done)
    {
        m_resourceName = name;
        _creater = new(name, this, done ?? Loaded);
    }

    /// Plays the clip once it is loaded; a cached clip plays immediately.
    public void LoadAudio(string name)
    {
        if (_creater is not null && m_source.Sound is { Ready: true })
            MeshSetOver();
        else
            InitResource(name, null);
    }

    public void SetClip(Sound? clip)
    {
        m_source.Sound = clip;
        if (clip is not null)
            MeshSetOver();
    }

    public void Play() => m_source.Play();
    public void Pause() => m_source.Pause();
    public void SetVolume(float volume) => m_source.Volume = volume;
    public void SetDis(float max, float min) => (m_source.Positional, m_source.MaxDistance, m_source.MinDistance) = (true, max, min);

    /// The clip has loaded.
    protected virtual void MeshSetOver() { }

    protected virtual void Loaded(bool there) { }
}

/// Plays a looping music track.
public sealed class AudioPlayer : MusicUnitBase
{
    protected override void MeshSetOver()
    {
        m_source.Loop = true;
        Play();
    }
}

/// Plays a sound once, then returns to the pool.
public sealed class SFXPlayer : MusicUnitBase
{
    bool _plays;

    protected override void MeshSetOver()
    {
        Play();
        _plays = true;
    }

    protected override void Loaded(bool there)
    {
        if (!there)
            Stop();
    }

    protected override void OnFrame()
    {
        if (_plays && !m_source.Playing)
            Stop();
    }

    public void Stop()
    {
        _plays = false;
        AudioManager.instance.StopSFX(this);
    }
}
