namespace Willowgate;

/// <summary>A pooled effect: an instance of a template, and the rule by which it goes back to its pool. Derived classes move it.</summary>
public class ParticleSystemBase : Component
{
    const float DefaultSeconds = 6, OneLoopSeconds = 3;

    readonly List<Particles> m_particles = [];
    readonly List<Animator> m_animators = [];
    readonly List<EffectCard> _cards = [];
    ClipPlayer? _timeline;
    bool m_autoRemove;
    float _lifeSeconds;
    Cell? _wallCentre;

    /// <summary>Seconds since it was played.</summary>
    protected float ElapsedSeconds { get; private set; }

    internal void Load(Template template)
    {
        template.Clone(Owner);
        Owner.AllBelow(m_particles);
        Owner.AllBelow(m_animators);
        Owner.AllBelow(_cards);
        _timeline = Owner.Below<ClipPlayer>();
    }

    public virtual void Play(float speed)
    {
        ElapsedSeconds = 0;
        m_autoRemove = false;
        _lifeSeconds = float.PositiveInfinity;
        _timeline?.Play();
        foreach (var particles in m_particles)
        {
            // A covered figure hides the particles on it.
            (particles.Speed, particles.Enabled) = (speed, true);
            particles.Play();
        }
        foreach (var card in _cards)
            card.Play(speed);
        foreach (var animator in m_animators)
        {
            (animator.Speed, animator.Enabled) = (speed, true);
            animator.Restart();
        }
    }

    public void Pause()
    {
        _timeline?.Pause();
        m_particles.ForEach(static particles => particles.Pause());
        SetRunning(false);
    }

    public void Resume()
    {
        _timeline?.Resume();
        m_particles.ForEach(static particles => particles.Play());
        SetRunning(true);
    }

    public void Stop()
    {
        _timeline?.Stop();
        m_particles.ForEach(static particles => particles.Stop());
        SetRunning(false);
    }

    void SetRunning(bool on)
    {
        foreach (var animator in m_animators)
            animator.Enabled = on;
        foreach (var card in _cards)
            card.Enabled = on;
    }

    /// <summary>Returns it to its pool. A second call does nothing.</summary>
    public void Remove()
    {
        if (IsAlive && ParticleSystemManager.instance.Free(this))
            OnRemoved();
    }

    protected override void OnDestroyed()
    {
        ParticleSystemManager.instance.Destroy(this);
        OnRemoved();
    }

    protected virtual void OnRemoved()
    {
        if (_wallCentre is { } centre)
            EffectManager.instance.RemoveHotWall(centre);
        _wallCentre = null;
    }

    // Removal rules; of several, the first that applies counts.

    /// <summary>When all of it has finished.</summary>
    public void AutoRemoveActive() => m_autoRemove = true;

    /// <summary>After that time, or a default one if it is negative. A fire wall with a `centre` is laid out around it.</summary>
    public void AutoRemoveByTime(float seconds, Cell? centre = null)
    {
        _lifeSeconds = Math.Min(_lifeSeconds, ElapsedSeconds + (seconds < 0 ? DefaultSeconds : seconds));
        if (centre is { } cell && Owner.Below<HotWallEffect>() is { } wall && EffectManager.instance.AddHotWall(cell, wall))
            _wallCentre = cell;
    }

    /// <summary>After one pass, also if it loops.</summary>
    public void AutoRemoveByLoopOnce()
    {
        AutoRemoveActive();
        AutoRemoveByTime(OneLoopSeconds);
    }

    public void LockMesh(SceneObject target) => LockMesh(target, EffectPlace.Plain);

    /// <summary>The place's scale multiplies the map's, which `EffectManager.Play` has set.</summary>
    public void LockMesh(SceneObject target, in EffectPlace place)
    {
        Owner.SetParent(target);
        Owner.Position = place.Position;
        Owner.Angles = place.Angles;
        Owner.Scale *= place.Scale;
    }

    protected sealed override void OnFrame()
    {
        ElapsedSeconds += Clock.Delta;
        if (ElapsedSeconds >= _lifeSeconds || (m_autoRemove && HasFinished))
            Remove();
        else
            Move();
    }

    /// <summary>Called each frame while it plays.</summary>
    protected virtual void Move() { }

    bool HasFinished => !m_particles.Exists(static particles => particles.Alive) && !_cards.Exists(static card => card.IsPlaying)
        && !OutlastsParticles;

    bool OutlastsParticles =>
        ElapsedSeconds < (_timeline?.File?.Length ?? 0) || (m_animators is [var animator, ..] && ElapsedSeconds < animator.StateLength);
}
