namespace Willowgate;

/// <summary>The scenes behind the login screens. Once loaded they are hidden, not destroyed, until the world is entered.</summary>
public static class CacheScene
{
    const string File = "xuanren01";

    static readonly Dictionary<SceneType, SceneObject> s_roots = [];

    /// <summary>Null in the world.</summary>
    static SceneType? s_shown;

    /// <summary>Shows a scene. Null when it is loaded already.</summary>
    public static SceneChange? Load(SceneType type)
    {
        if (s_shown is { } shown && shown != type && s_roots.GetValueOrDefault(shown).Live() is { } old)
            old.Active = false;
        s_shown = type;
        if (s_roots.GetValueOrDefault(type).Live() is not { } root)
            return Scenes.Load(File);
        root.Active = true;
        return null;
    }

    public static void Add(SceneType type, SceneObject root)
    {
        // The world was entered before the scene had started: its camera must not stay.
        if (s_shown is null)
        {
            root.Destroy();
            return;
        }
        if (s_roots.TryGetValue(type, out var old) && old != root)
            old.Destroy();
        s_roots[type] = root;
        root.Persistent = true;
        root.Active = type == s_shown;
    }

    /// <summary>Drops them all when the world is entered.</summary>
    public static void Clear()
    {
        foreach (var root in s_roots.Values)
            root.Destroy();
        s_roots.Clear();
        s_shown = null;
    }
}

/// <summary>Registers its object as the root of a cached scene.</summary>
public sealed class CacheSceneFinder : Component
{
    public SceneType type;

    protected override void OnStart() => CacheScene.Add(type, Owner);
}
