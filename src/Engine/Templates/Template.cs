namespace Engine;

/// <summary>A tree of objects to be copied: a window, a unit, an effect, or a scene.</summary>
public sealed class Template : Asset
{
    readonly SceneObject[] _roots;

    internal Template(SceneObject[] roots) => _roots = roots;

    /// <summary>The prototype tree; read-only.</summary>
    public SceneObject Root => _roots[0];

    public SceneObject Clone(SceneObject? parent = null) => Root.Clone(parent);

    /// <summary>A scene has several top-level objects, which keep their names.</summary>
    internal void CloneAll()
    {
        // Objects of a scene may look for each other in `OnCreated`, so they are activated together.
        var holder = new SceneObject("scene", null, shelved: true);
        foreach (var root in _roots)
            Cloner.Clone(root, holder, root.Name);
        Lifecycle.Release(holder);
    }

}
