using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A named object with a pose, children and components: units and windows alike.</summary>
public sealed partial class SceneObject : Handle
{
    /// <summary>The layer of template objects that specify none.</summary>
    internal const int AsParent = -1;

    internal static readonly List<SceneObject> Roots = [];

    internal readonly List<Component> Components = [];
    List<SceneObject>? _children;
    readonly bool _shelved;
    bool _active = true, _activeInScene;
    int _siblingHint;

    public SceneObject(string name, SceneObject? parent = null) : this(name, parent, shelved: false) { }

    /// <summary>A shelved tree is a prototype for cloning: it never becomes part of the scene.</summary>
    internal SceneObject(string name, SceneObject? parent, bool shelved)
    {
        MainThread.Check();
        Name = name;
        Parent = parent.Live();
        _shelved = shelved;
        if (Siblings is { } siblings)
        {
            _siblingHint = siblings.Count;
            siblings.Add(this);
        }
        Layer = Parent?.Layer ?? 0;
        _activeInScene = IsDueActive;
    }

    public string Name { get; set; }
    public string Tag { get; set; } = "";
    public int Layer { get; set; }

    /// <summary>A persistent top-level tree outlives a change of scene.</summary>
    public bool Persistent { get; set; }

    public SceneObject? Parent { get; private set; }

    /// <summary>Its own flag; whether it is active in the scene also depends on all above it.</summary>
    public bool Active
    {
        get => _active;
        set
        {
            if (_active == value || !IsAlive)
                return;
            MainThread.Check();
            _active = value;
            Lifecycle.Settle(this);
        }
    }

    public bool ActiveInScene => _activeInScene && IsAlive;

    internal bool IsDueActive => _active && IsAlive && (Parent is null ? !_shelved : Parent._activeInScene);

    internal void SetActiveInScene(bool value) => _activeInScene = value;

    /// <summary>What a clone copies besides components and children.</summary>
    internal void CopyFlags(SceneObject from)
    {
        _active = from._active;
        Tag = from.Tag;
        // A prototype without a layer inherits its new parent's.
        if (from.Layer != AsParent)
            Layer = from.Layer;
        CopyPose(from);
    }

    // Children

    /// <summary>Inactive ones count too.</summary>
    public int ChildCount => _children?.Count ?? 0;

    public SceneObject Child(int index) => Children[index];

    internal ReadOnlySpan<SceneObject> Children => CollectionsMarshal.AsSpan(_children);

    List<SceneObject>? Siblings => Parent is null ? (_shelved ? null : Roots) : Parent._children ??= [];

    /// <summary>Its index among its siblings; an out-of-range value is clamped.</summary>
    public int SiblingIndex
    {
        get
        {
            if (Siblings is not { } siblings)
                return 0;
            // Mostly only the removal of earlier siblings has moved it: then the index is at the hint or a little below.
            for (int i = Math.Min(_siblingHint, siblings.Count - 1); i >= 0; i--)
                if (ReferenceEquals(siblings[i], this))
                    return _siblingHint = i;
            return _siblingHint = Math.Max(siblings.IndexOf(this), 0);
        }
        set
        {
            if (Siblings is not { } siblings)
                return;
            int from = SiblingIndex, to = Math.Clamp(value, 0, siblings.Count - 1);
            if (from == to)
                return;
            siblings.RemoveAt(from);
            siblings.Insert(to, this);
            _siblingHint = to;
            OrderChanged();
        }
    }

    public void SetParent(SceneObject? parent, bool keepWorld = false)
    {
        parent = parent.Live();
        if (parent == Parent || !IsAlive)
            return;
        MainThread.Check();
        for (var above = parent; above is not null; above = above.Parent)
            if (above == this)
                throw new ArgumentException($"\"{Name}\" cannot hang below itself.");
        var (position, rotation, scale) = keepWorld ? (WorldPosition, WorldRotation, WorldScale) : default;
        if (Seen)
            Panels.Reordered(this);
        Leave();
        Parent = parent;
        if (Siblings is { } siblings)
        {
            _siblingHint = siblings.Count;
            siblings.Add(this);
        }
        PoseChanged();
        if (keepWorld)
        {
            WorldPosition = position;
            WorldRotation = rotation;
            Vector3 above = parent?.WorldScale ?? Vector3.One;
            Scale = new(scale.X / NotZero(above.X), scale.Y / NotZero(above.Y), scale.Z / NotZero(above.Z));
        }
        OrderChanged();
        Lifecycle.Settle(this);
    }

    /// <summary>Moves from a shelved holder to the top level, without callbacks.</summary>
    internal void Surface()
    {
        Leave();
        Parent = null;
        _siblingHint = Roots.Count;
        Roots.Add(this);
        PoseChanged();
    }

    static float NotZero(float value) => value == 0 ? 1 : value;

    internal void Leave()
    {
        int index = SiblingIndex;
        if (Siblings is { } siblings && index < siblings.Count && ReferenceEquals(siblings[index], this))
            siblings.RemoveAt(index);
    }

    public void SetLayer(int layer, bool whole = true)
    {
        Layer = layer;
        if (whole)
            foreach (var child in Children)
                child.SetLayer(layer);
        OrderChanged();
    }

    /// <summary>Pose watchers below are also notified of a new order or layer.</summary>
    void OrderChanged()
    {
        Panels.Reordered(this);
        PoseChanged();
    }

    // Components

    public T Add<T>() where T : Component, new() => (T)Attach(new T());

    /// <summary>By short class name, or by the full one where two classes share the short one.</summary>
    public Component? Add(string className) => ComponentType.Named(className) is { } type ? Add(type) : null;

    internal Component Add(Type type) => Attach((Component)Activator.CreateInstance(type, nonPublic: true)!);

    internal Component Attach(Component component)
    {
        MainThread.Check();
        component.Owner = this;
        component.Kind = ComponentType.Of(component.GetType());
        Components.Add(component);
        if (component.Kind.WatchesPose)
            _poseWatchers++;
        if (ActiveInScene)
            Lifecycle.Settle(component);
        return component;
    }

    internal void Detach(Component component)
    {
        if (Components.Remove(component) && component.Kind.WatchesPose)
            _poseWatchers--;
    }

    public T? Get<T>() where T : class
    {
        foreach (var component in CollectionsMarshal.AsSpan(Components))
            if (component is T found && component.IsAlive)
                return found;
        return null;
    }

    public Component? Get(string className) => ComponentType.Named(className) is { } type ? Get(type) : null;

    internal Component? Get(Type type)
    {
        foreach (var component in Components)
            if (type.IsInstanceOfType(component) && component.IsAlive)
                return component;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first on this object or above it.</summary>
    public T? Above<T>() where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>The first on this object or below it, in tree order.</summary>
    public T? Below<T>(bool inactive = true) where T : class
    {
        if (!IsAlive || !(inactive || _active))
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in Children)
            if (child.Below<T>(inactive) is { } found)
                return found;
        return null;
    }

    /// <summary>All on this object and below it, in tree order, added to the caller's list.</summary>
    public void AllBelow<T>(List<T> into, bool inactive = true) where T : class
    {
        if (!IsAlive || !(inactive || _active))
            return;
        foreach (var component in CollectionsMarshal.AsSpan(Components))
            if (component is T found && component.IsAlive)
                into.Add(found);
        foreach (var child in Children)
            child.AllBelow(into, inactive);
    }

    // Looking up

    /// <summary>The first object in tree order that matches the whole path, also through inactive ones.</summary>
    public SceneObject? Child(string path) => Search(Children, path, activeOnly: false);

    /// <summary>The same from the top level on, active objects only.</summary>
    public static SceneObject? Find(string path) => Search(CollectionsMarshal.AsSpan(Roots), path, activeOnly: true);

    static SceneObject? Search(ReadOnlySpan<SceneObject> among, ReadOnlySpan<char> path, bool activeOnly)
    {
        int cut = path.IndexOf('/');
        var name = cut < 0 ? path : path[..cut];
        foreach (var child in among)
            if (child.IsAlive && name.SequenceEqual(child.Name) && (!activeOnly || child._activeInScene)
                && (cut < 0 ? child : Search(child.Children, path[(cut + 1)..], activeOnly)) is { } found)
                return found;
        return null;
    }

    /// <summary>All active objects with that tag and that text in their names (null = any).</summary>
    public static void FindAll(List<SceneObject> into, string? tag, string? namePart) =>
        Gather(CollectionsMarshal.AsSpan(Roots), into, tag, namePart);

    static void Gather(ReadOnlySpan<SceneObject> among, List<SceneObject> into, string? tag, string? namePart)
    {
        foreach (var child in among)
        {
            if (!child.ActiveInScene)
                continue;
            if ((tag is null || child.Tag == tag) && (namePart is null || child.Name.Contains(namePart, StringComparison.Ordinal)))
                into.Add(child);
            Gather(child.Children, into, tag, namePart);
        }
    }

    // Cloning and destruction

    /// <summary>A copy of the whole tree, named "...(Clone)", at the same local pose under the new parent.</summary>
    public SceneObject Clone(SceneObject? parent = null) => Cloner.Clone(this, parent, Name + "(Clone)");

    public void Destroy(float after = 0) => Lifecycle.Destroy(this, after);
    public void DestroyNow() => Lifecycle.DestroyNow(this);

    public override string ToString() => Parent is null ? Name : $"{Parent}/{Name}";
}
