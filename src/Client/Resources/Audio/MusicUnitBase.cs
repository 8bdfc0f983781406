namespace Willowgate;

/// <summary>Plays one clip, which it loads by name the first time.</summary>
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

    /// <summary>Plays the clip once it is loaded; a cached clip plays immediately.</summary>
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
    public virtual void SetVolume(float volume) => m_source.Volume = volume;
    public void SetDis(float max, float min) => (m_source.Positional, m_source.MaxDistance, m_source.MinDistance) = (true, max, min);

    /// <summary>The clip has loaded.</summary>
    protected virtual void MeshSetOver() { }

    protected virtual void Loaded(bool there) { }
}

/// <summary>Plays a looping music track.</summary>
public sealed class AudioPlayer : MusicUnitBase
{
    const float FadeStepSeconds = 0.02f;

    protected override void MeshSetOver()
    {
        m_source.Loop = true;
        Play();
    }

    /// <summary>A track that has not come can be asked for again.</summary>
    protected override void Loaded(bool there)
    {
        if (!there)
            Owner.Destroy();
    }

    /// <summary>Ends softly: a track that stopped in the middle of a wave would click.</summary>
    internal void FadeOut(float seconds)
    {
        float step = m_source.Volume * FadeStepSeconds / seconds;
        Every(0, FadeStepSeconds, () =>
        {
            if (m_source.Playing && m_source.Volume > step)
                m_source.Volume -= step;
            else
                Owner.Destroy();
        }, real: true);
    }
}

/// <summary>Plays a sound once, then returns to the pool.</summary>
public sealed class SFXPlayer : MusicUnitBase
{
    bool _plays;
    float _volume, _nearness = 1;

    /// <summary>When it was last started, on the real clock.</summary>
    internal double Began { get; set; }

    /// <summary>Part of the volume that the distance leaves.</summary>
    internal float Nearness
    {
        get => _nearness;
        set
        {
            _nearness = value;
            SetVolume(_volume);
        }
    }

    internal float Pitch { set => m_source.Pitch = value; }

    public override void SetVolume(float volume)
    {
        _volume = volume;
        base.SetVolume(volume * _nearness);
    }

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
