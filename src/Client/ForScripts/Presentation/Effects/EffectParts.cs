namespace Willowgate;

/// <summary>Sets the render order of an effect that is shown over a window's model.</summary>
public sealed class ParticleRenderQueue : Component
{
    public int renderQueue = 3301;
    public bool isInfluenceChildren = true;

    int lastRenderQueue;

    protected override void OnFrame()
    {
        if (renderQueue != lastRenderQueue)
            ChangeRenderQueue(lastRenderQueue = renderQueue);
    }

    public void ChangeRenderQueue(int queue)
    {
        if (!isInfluenceChildren)
            return;
        var visuals = new List<Visual>();
        Owner.AllBelow(visuals, inactive: false);
        foreach (var visual in visuals)
        {
            if (visual.Owner != Owner && visual.Owner.Get<ParticleRenderQueue>() is { Enabled: true })
                continue;
            (visual as Particles)?.Queue = queue;
            (visual as MeshRenderer)?.Shared.ForEach(material => material.Queue = queue);
        }
    }

    public void CloseMe() => Owner.Active = false;
}

/// <summary>Scales size and speed of the particles below it.</summary>
public sealed class ParticleScaleControl : Component
{
    (Particles Particles, Vector2 Size, Vector2 Speed)[] m_particle = [];

    protected override void OnCreated()
    {
        var all = new List<Particles>();
        Owner.AllBelow(all, inactive: false);
        m_particle = [.. all.Select(particles => (particles, particles.StartSize, particles.StartSpeed))];
    }

    public void SetSize(float scale)
    {
        foreach (var (particles, size, speed) in m_particle)
            (particles.StartSize, particles.StartSpeed) = (size * scale, speed * scale);
    }

    public void Reset() => SetSize(1);

    /// <summary>Restarts them.</summary>
    public void Clear() => Array.ForEach(m_particle, static entry => entry.Particles.Play());
}

/// <summary>Hides a role's effect while the settings say so.</summary>
public sealed class RoleEffectController : Component
{
    public SceneObject? roleEffect;

    public bool IsEffect() => roleEffect is not null;

    protected override void OnCreated() =>
        ListenAlways(GameEntry.Event.CommonEvent, (int)CommonEventEnum.OpensOrCloseRoleEffect, OnOpenOrCloseEffect);

    protected override void OnEnabled() => OnOpenOrCloseEffect(!LocallySaveFile.instance.ShieldingEffect);

    public void OnOpenOrCloseEffect(object? isShown) => roleEffect?.Active = isShown is true;
}

/// <summary>An icon that grows quickly and vanishes.</summary>
public sealed class MovePicEffect : Component
{
    const float FullScale = 35, EndScale = 34, GrowthPerSixtieth = 0.3f;

    public Sprite? picEffect;
    public Vector3 startPos = new(0, -2183, 0);

    bool ismove;

    public void CreateMovePicEffect(string icon)
    {
        var copy = Owner.Clone(Owner.Parent);
        copy.Scale = Vector3.One;
        copy.Active = true;
        copy.Get<MovePicEffect>()!.StartMove(icon);
    }

    public void StartMove(string icon)
    {
        picEffect?.Picture = icon;
        Owner.Position = startPos;
        ismove = true;
    }

    protected override void OnFrame()
    {
        if (!ismove)
            return;
        Owner.Scale = Vector3.Lerp(Owner.Scale, new(FullScale), 1 - MathF.Pow(1 - GrowthPerSixtieth, Clock.Delta * 60));
        if (Owner.Scale.X >= EndScale)
            Owner.Destroy();
    }
}

/// <summary>Tilts a flat effect towards the camera.</summary>
public sealed class EffectUpdateRotate : Component
{
    protected override void OnStart() => Owner.Angles = new(Define.CameraAngle + 5, 0, 180);
}

/// <summary>Destroys its object after a while.</summary>
public sealed class Tool_Effect : Component
{
    public float delaySeconds = 4;

    protected override void OnStart() => Owner.Destroy(delaySeconds);
}
