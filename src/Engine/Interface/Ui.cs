using System.Numerics;

namespace Engine;

/// The interface as a whole.
public static partial class Ui
{
    /// The running root, or none.
    public static UiRoot? Root { get; internal set; }

    /// Stands for the whole screen where a widget stretches to it.
    public static SceneObject Screen { get; } = new("screen", null, shelved: true);

    /// The rectangle around all active widgets on an object and below it, in the units of another one.
    public static Rect Bounds(SceneObject of, SceneObject relativeTo) => default;

    /// From the interface's space to pixels from the lower left, and back.
    public static Vector2 ToScreen(Vector3 world) => default;
    public static Vector3 ToWorld(Vector2 screen) => default;
}
