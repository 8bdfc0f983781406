namespace Willowgate;

/// What is known of a unit; each kind of unit has its own record.
public class GameUnitBaseInfo;

/// Stands on the root of a unit's template and knows its parts.
public abstract class MeshControllerBase : Component;

/// A unit with a controller on its template and a record of what is known of it: characters, weapons, mounts, windows.
public abstract class GameUnitBase<T, U> : UnitBase where T : MeshControllerBase, new() where U : GameUnitBaseInfo, new()
{
    T? _controller;

    [Own] public U m_info { get; protected set; } = null!;
    [Own] public U Info => m_info;

    /// The present copy of the template.
    [Own] public SceneObject? resObj { get; private set; }

    /// Its template has come at least once.
    [Own] public bool m_setOver { get; private set; }

    protected T? m_meshController => _controller;

    /// A new controller takes the old one's place, together with the model on which that stood.
    [Own]
    public T? MeshController
    {
        get => _controller;
        set
        {
            if (_controller.Live() is { } old && old != value)
                UnitTemplates.Remove(old.Owner);
            _controller = value ?? Owner.Add<T>();
            MeshSetOver();
        }
    }

    /// An overriding class calls this one first.
    protected override void OnCreated() => m_info = new();

    protected override void OnDestroyed()
    {
        UnitTemplates.Remove(resObj);
        resObj = null;
        _controller = null;
    }

    /// The controller is there. An overriding class calls this one first.
    public virtual void MeshSetOver() => m_setOver = true;

    public override void InitResource(string name, Action<bool>? done) => InitResource(name, done, ResourceType.UIRes);

    /// Loads a template and stands it below the unit, or below another object. A default model may stand in
    /// for one that must be fetched first; `downOver` says when it has come, so that it can be asked for again. Without it
    /// that happens by itself.
    public void InitResource(string name, Action<bool>? done, ResourceType type, Action? downOver = null, int sex = 0, SceneObject? parent = null)
    {
        if (name.Length == 0)
            return;
        m_resourceName = name;
        if (UnitTemplates.Place(type, name, parent ?? Owner, this, downOver ?? (() => InitResource(name, done, type, null, sex, parent)), sex) is not { } instance)
        {
            done?.Invoke(false);
            return;
        }
        resObj = instance;
        MeshController = instance.Get<T>() ?? instance.Add<T>();
        done?.Invoke(true);
    }
}
