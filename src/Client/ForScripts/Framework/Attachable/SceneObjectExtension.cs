namespace Willowgate;

/// <summary>Shortcuts on scene objects.</summary>
[Scripted]
public static partial class SceneObjectExtension
{
    public static T GetComponentSafe<T>(this SceneObject go) where T : Component, new() => go.GetOrAdd<T>();

    /// <summary>Null for a class that scripts do not know.</summary>
    public static Component? GetComponentSafe(this SceneObject go, string className) =>
        ScriptClass.Named(className) is null ? null : go.Get(className) ?? go.Add(className);

    public static bool HasComponent(this SceneObject go, string className) => Known(go, className) is not null;

    /// <summary>Whether there was one. It is gone at the end of the frame.</summary>
    public static bool RemoveComponent(this SceneObject go, string className)
    {
        var component = Known(go, className);
        component?.Destroy();
        return component is not null;
    }

    static Component? Known(SceneObject go, string className) => ScriptClass.Named(className) is null ? null : go.Get(className);

    /// <summary>The object at that path below; it is made when there is none.</summary>
    public static SceneObject GetChildSafe(this SceneObject go, string path) =>
        path.Split('/').Aggregate(go, (parent, name) => parent.Child(name) ?? new SceneObject(name, parent));

    /// <summary>The names from the top down, joined by "/".</summary>
    public static string GetPath(this SceneObject go) => go.Parent is { } parent ? $"{parent.GetPath()}/{go.Name}" : go.Name;

    /// <summary>Returns how many there were. They are gone at the end of the frame.</summary>
    public static int RemoveAllChildren(this SceneObject go)
    {
        for (int i = go.ChildCount - 1; i >= 0; i--)
            go.Child(i).Destroy();
        return go.ChildCount;
    }

    public static void TraceTransform(this SceneObject go) => Viviri.Log("debug",
        $"{go.Name}::localPosition:{go.Position} localRotation:{go.Rotation} localScale:{go.Scale} "
        + $"| position:{go.WorldPosition} rotation:{go.WorldRotation}");

    public static void TraceTransform(this Component component) => component.Owner.TraceTransform();

    public static void WhereTrace(this Component component) =>
        Viviri.LogTip("trace", $"Tool_LoadUI run on=> Scene:{Scenes.Current}, object:{component.Owner.GetPath()}");
}
