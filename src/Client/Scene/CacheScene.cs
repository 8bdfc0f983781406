namespace Willowgate;

/// The scenes behind the windows before the world is entered. Once read they are hidden, not removed.
public static class CacheScene
{
    /// Shows a scene. Null: it stands already.
    public static SceneChange? Load(SceneType type) => null;

    public static void Add(SceneType type, SceneObject? root) { }

    /// Drops them all when the world is entered.
    public static void Clear(bool restoreCamera) { }
}
