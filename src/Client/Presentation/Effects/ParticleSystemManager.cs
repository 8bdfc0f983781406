namespace Willowgate;

/// <summary>The effects that are playing, and a pool of free ones for each name and class.</summary>
public sealed class ParticleSystemManager : SingleInstance<ParticleSystemManager>
{
    readonly HashSet<ParticleSystemBase> m_set = [];
    readonly Dictionary<(string Name, Type Class), Stack<ParticleSystemBase>> _pools = [];

    /// <summary>How many units were made.</summary>
    public int CreatedCount { get; private set; }

    /// <summary>How many units are playing.</summary>
    public int PlayingCount => m_set.Count;

    internal T Play<T>(string name, Template template, SceneObject parent, float speed) where T : ParticleSystemBase, new()
    {
        if (!_pools.TryGetValue((name, typeof(T)), out var pool))
            _pools[(name, typeof(T))] = pool = new();
        T? unit = null;
        while (unit is null && pool.TryPop(out var free))
            unit = free.Live() as T;
        if (unit is null)
        {
            unit = new SceneObject(name, parent).Add<T>();
            unit.Load(template);
            CreatedCount++;
        }
        unit.Owner.ResetPose();
        unit.Owner.Active = true;
        unit.Play(speed);
        m_set.Add(unit);
        return unit;
    }

    /// <summary>False when the unit is not playing.</summary>
    internal bool Free(ParticleSystemBase unit)
    {
        if (!m_set.Remove(unit))
            return false;
        unit.Stop();
        unit.Owner.Active = false;
        unit.Owner.SetParent(EffectManager.instance.root);
        _pools[(unit.Owner.Name, unit.GetType())].Push(unit);
        return true;
    }

    /// <summary>The unit was destroyed with the character that it was attached to.</summary>
    internal void Destroy(ParticleSystemBase unit) => m_set.Remove(unit);

    public void Remove() => ForAll(static unit => unit.Remove());
    public void Pause() => ForAll(static unit => unit.Pause());
    public void Resume() => ForAll(static unit => unit.Resume());
    public void Stop() => ForAll(static unit => unit.Stop());

    void ForAll(Action<ParticleSystemBase> action)
    {
        foreach (var unit in m_set.ToArray())
            if (unit.IsAlive)
                action(unit);
    }

    /// <summary>Destroys the free units.</summary>
    internal void ClearPools()
    {
        foreach (var pool in _pools.Values)
            while (pool.TryPop(out var unit))
                unit.Live()?.Owner.DestroyNow();
    }
}
