namespace Willowgate;

/// <summary>A unit's data; each kind of unit has its own record type.</summary>
public class GameUnitBaseInfo;

/// <summary>The component on the root of a unit's template; it holds references to the template's parts.</summary>
public abstract class MeshControllerBase : Component;

/// <summary>A unit that consists only of a template.</summary>
public abstract class GameUnitBase : UnitBase
{
    /// <summary>The current instance of the template.</summary>
    [Own] public SceneObject? resObj { get; private set; }

    /// <summary>Its template has loaded at least once.</summary>
    [Own] public bool m_setOver { get; private set; }

    /// <summary>The default kind of resource that it loads.</summary>
    [Own] public ResourceType type { get; set; }

    protected override void OnDestroyed()
    {
        UnitTemplates.Remove(resObj);
        resObj = null;
    }

    /// <summary>Called when the template is instantiated. An overriding class calls this one first.</summary>
    public virtual void MeshSetOver() => m_setOver = true;

    public override void InitResource(string name, Action<bool>? done) => InitResource(name, done, type);

    /// <summary>Loads a template and attaches it to the unit, or to another object. While it is being downloaded a
    /// default model may be shown; `downOver` is called when it has arrived, so that the caller can request it again.
    /// Without `downOver` that is automatic.</summary>
    public void InitResource(string name, Action<bool>? done, ResourceType type, Action? downOver = null, int sex = 0,
        SceneObject? parent = null)
    {
        if (name.Length == 0)
            return;
        m_resourceName = name;
        if (UnitTemplates.Place(type, name, parent ?? Owner, this, Retry, sex) is not { } instance)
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

        // Another template may have been asked for meanwhile.
        void Retry()
        {
            if (m_resourceName != name)
                return;
            if (downOver is null)
                InitResource(name, done, type, null, sex, parent);
            else
                downOver();
        }
    }

    /// <summary>The new instance replaces the old one.</summary>
    private protected virtual void Take(SceneObject instance) => MeshSetOver();
}

/// <summary>A unit with a controller on its template.</summary>
public abstract class GameUnitBase<T> : GameUnitBase where T : MeshControllerBase, new()
{
    T? _controller;

    /// <summary>False: the owner decides when to show the template.</summary>
    [Own] public bool isShowNow { get; set; } = true;

    protected T? m_meshController => _controller;

    /// <summary>A new controller replaces the old one, together with the old one's model.</summary>
    [Own]
    public T? MeshController
    {
        get => _controller;
        set
        {
            // A fallback controller is on the unit itself.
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

/// <summary>A unit that also has a data record: characters, weapons, mounts, windows.</summary>
public abstract class GameUnitBase<T, U> : GameUnitBase<T> where T : MeshControllerBase, new() where U : GameUnitBaseInfo, new()
{
    [Own] public U m_info { get; protected set; } = new();
    [Own] public U Info => m_info;

}
