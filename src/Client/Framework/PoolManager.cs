namespace Willowgate;

/// <summary>Pooled units of one resource. Free ones are kept hidden under the pool's holder object.</summary>
public class UnitPool<T>(string resourceName, SceneObject holder) : Pool<T> where T : UnitBase, new()
{
    protected override T Create()
    {
        var unit = GameUnitCreater.CreateGameUnit<T>();
        unit.m_resourceName = resourceName;
        if (resourceName.Length > 0)
            unit.Owner.Name = resourceName;
        return unit;
    }

    protected override void Hide(T back)
    {
        back.Owner.Active = false;
        back.Owner.SetParent(holder);
    }

    protected override void Show(T taken) => taken.Owner.Active = true;

    protected override bool IsUsable(T taken) => taken.IsAlive;

    public override void Clear()
    {
        base.Clear();
        holder.DestroyNow();
    }
}

/// <summary>All pools of units, by resource name.</summary>
public sealed class PoolManager : SingleInstance<PoolManager>
{
    const int InterfaceLayer = 5;

    readonly Dictionary<string, IPool> _pools = [];
    SceneObject? _root;

    public SceneObject root
    {
        get
        {
            if (_root.Live() is { } living)
                return living;
            _root = new SceneObject("PoolManager") { Persistent = true, Layer = InterfaceLayer };
            _root.Add<Panel>();
            return _root;
        }
    }

    public T? Spawn<T>(string name) where T : UnitBase, new()
    {
        if (!_pools.TryGetValue(name, out var pool))
            _pools[name] = pool = new UnitPool<T>(name, new SceneObject($"Set [{name}]", root));
        if (pool is UnitPool<T> fits)
            return fits.Spawn();
        Log.Error($"PoolManager Spawn:{name} {pool} != {typeof(T)}");
        return null;
    }

    public void Free<T>(string name, T? unit) where T : UnitBase, new()
    {
        if (unit.Live() is null || !_pools.TryGetValue(name, out var pool))
            return;
        if (pool is UnitPool<T> fits)
            fits.Free(unit);
        else
            Log.Error($"PoolManager Free:{name} {pool} != {typeof(T)}");
    }

    /// <summary>Units in use are left alone; when they are returned later, their pool no longer exists.</summary>
    public void Clear()
    {
        foreach (var pool in _pools.Values)
            pool.Clear();
        _pools.Clear();
    }
}
