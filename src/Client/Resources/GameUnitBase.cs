namespace Willowgate;

/// What is known of a unit; each kind of unit has its own record.
public class GameUnitBaseInfo;

/// Stands on the root of a unit's template and knows its parts.
public abstract class MeshControllerBase : Component;

/// A unit that brings a template and nothing else: marks on the ground, portals, traps, effects.
public abstract class GameUnitBase : UnitBase
{
    /// The present copy of the template.
    [Own] public SceneObject? resObj { get; private set; }

    /// Its template has come at least once.
    [Own] public bool m_setOver { get; private set; }

    /// The default kind of resource that it loads.
    [Own] public ResourceType type { get; set; }

    protected override void OnDestroyed()
    {
        UnitTemplates.Remove(resObj);
        resObj = null;
    }

    /// The template stands there. An overriding class calls this one first.
    public virtual void MeshSetOver() => m_setOver = true;

    public override void InitResource(string name, Action<bool>? done) => InitResource(name, done, type);

    /// Loads a template and stands it below the unit, or below another object. A default model may stand in
    /// for one that must be fetched first; `downOver` says when it has come, so that it can be asked for again. Without it
    /// that happens by itself.
    public void InitResource(string name, Action<bool>? done, ResourceType type, Action? downOver = null, int sex = 0, SceneObject? parent = null)
    {
        if (name.Length == 0)
            return;
        m_resourceName = name;
        if (UnitTemplates.Place(type, name, parent ?? Owner, this, downOver ?? (() => InitResource(name, done, type, null, sex, parent)),
            sex) is not { } instance)
        {
            done?.Invoke(false);
            return;
        }
        var old = resObj;
        resObj = instance;
        Take(instance);
        if (old.Live() is not null)
            UnitTemplates.Remove(old);
        done?.Invoke(true);
    }

    /// The new copy takes the old one's place.
    private protected virtual void Take(SceneObject instance) => MeshSetOver();
}

/// A unit with a controller on its template: loot, labels.
public abstract class GameUnitBase<T> : GameUnitBase where T : MeshControllerBase, new()
{
    T? _controller;

    /// Off: its owner shows the template when it is time.
    [Own] public bool isShowNow { get; set; } = true;

    protected T? m_meshController => _controller;

    /// A new controller takes the old one's place, together with the model on which that stood.
    [Own]
    public T? MeshController
    {
        get => _controller;
        set
        {
            // One that was made for want of another stands on the unit itself.
            if (_controller.Live() is { } old && old != value && old.Owner != Owner)
                UnitTemplates.Remove(old.Owner);
            _controller = value ?? Owner.Add<T>();
            MeshSetOver();
        }
    }

    private protected override void Take(SceneObject instance)
    {
        instance.Active = isShowNow;
        MeshController = instance.Get<T>() ?? instance.Add<T>();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _controller = null;
    }
}

/// A unit that also has a record of what is known of it: characters, weapons, mounts, windows.
public abstract class GameUnitBase<T, U> : GameUnitBase<T> where T : MeshControllerBase, new() where U : GameUnitBaseInfo, new()
{
    [Own] public U m_info { get; protected set; } = new();
    [Own] public U Info => m_info;

}

/// Units that come and go often, in a pool of their own. Those that `PoolManager` keeps are known by their resources.
public sealed class GameUnitBasePool<T>(string name = "") : UnitPool<T>("", new(typeof(T).FullName + name)) where T : UnitBase, new();
