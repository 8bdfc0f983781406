namespace Willowgate;

/// <summary>An object's index among its siblings.</summary>
public static partial class SceneObjectExtension
{
    public static int GetZOrder(this SceneObject go) => go.SiblingIndex;
    public static void SetZOrder(this SceneObject go, int index) =>
        go.SiblingIndex = Math.Clamp(index, 0, (go.Parent?.ChildCount ?? 1) - 1);

    /// <summary>One place towards the first.</summary>
    public static void IncZOrder(this SceneObject go) => go.SetZOrder(go.SiblingIndex - 1);

    /// <summary>One place towards the last.</summary>
    public static void DecZOrder(this SceneObject go) => go.SetZOrder(go.SiblingIndex + 1);

    public static void SetFirstZOrder(this SceneObject go) => go.SetZOrder(0);
    public static void SetLastZOrder(this SceneObject go) => go.SetZOrder(int.MaxValue);
}
