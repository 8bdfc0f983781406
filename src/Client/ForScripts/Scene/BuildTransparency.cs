namespace Willowgate;

/// <summary>Fades a building while a character stands in one of its volumes.</summary>
public sealed class BuildTransparency : Component
{
    const float FadedAlpha = 0.3f, FadeSeconds = 1;

    public List<Collider> m_collider = [];
    public List<SceneObject> m_go = [];

    /// <summary>Empty while the building has its own materials.</summary>
    readonly List<(MeshRenderer Renderer, List<Material> Materials)> m_oldMaterial = [];
    int _inside;
    float _alpha = 1;

    protected override void OnStart()
    {
        foreach (var volume in m_collider)
        {
            volume.IsTrigger = true;
            volume.Owner.GetOrAdd<SeeThroughVolume>().Building = this;
        }
    }

    protected override void OnFrame()
    {
        float goal = _inside > 0 ? FadedAlpha : 1, step = (1 - FadedAlpha) * Clock.Delta / FadeSeconds;
        if (_alpha == goal)
            return;
        if (m_oldMaterial.Count == 0)
            UseCopies();
        _alpha = Math.Clamp(_alpha + (goal < _alpha ? -step : step), FadedAlpha, 1);
        foreach (var (renderer, own) in m_oldMaterial)
            if (_alpha == 1)
                renderer.Shared = own;
            else
                foreach (var material in renderer.Shared)
                    material.Alpha = _alpha;
        if (_alpha == 1)
            m_oldMaterial.Clear();
    }

    internal void Count(bool hasEntered) => _inside += hasEntered ? 1 : -1;

    void UseCopies()
    {
        foreach (var renderer in m_go.Select(static part => part.Get<MeshRenderer>()).OfType<MeshRenderer>())
        {
            m_oldMaterial.Add((renderer, renderer.Shared));
            renderer.Shared = renderer.Shared.ConvertAll(static own =>
            {
                var copy = own.Copy();
                (copy.Kind, copy.Queue) =
                    (own.Kind == MaterialKind.Lit ? MaterialKind.SeeThrough : own.Kind, new Material(MaterialKind.SeeThrough).Queue);
                return copy;
            });
        }
    }
}

/// <summary>Tells its building who enters and leaves.</summary>
sealed class SeeThroughVolume : Component, ITrigger
{
    [Own] public BuildTransparency? Building { get; set; }

    public void OnTrigger(Collider other, bool inside) => Building?.Count(inside);
}
