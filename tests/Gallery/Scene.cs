using System.Reflection;

namespace Willowgate.Gallery;

/// Marks a method that builds one small scene below the object it is given.
[AttributeUsage(AttributeTargets.Method)]
sealed class SceneAttribute(string name) : Attribute
{
    public string Name => name;

    /// When its picture is taken.
    public float Seconds { get; set; } = 1;

    /// Stands on a patch of ground before the game's camera, not in the interface.
    public bool World { get; set; }
}

/// One scene of the gallery.
sealed record Scene(string Name, float Seconds, bool World, Action<SceneObject> Build)
{
    /// All there are, by name.
    public static IReadOnlyList<Scene> All { get; } = [.. Marked<SceneAttribute>()
        .Select(found => new Scene(found.Mark.Name, found.Mark.Seconds, found.Mark.World, found.Method.CreateDelegate<Action<SceneObject>>()))
        .OrderBy(scene => scene.Name, StringComparer.Ordinal)];

    public bool StartsWith(string prefix) => Name.StartsWith(prefix, StringComparison.Ordinal);

    /// The methods of this program that bear a mark.
    public static IEnumerable<(T Mark, MethodInfo Method)> Marked<T>() where T : Attribute =>
        from type in typeof(Scene).Assembly.GetTypes()
        from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        let mark = method.GetCustomAttribute<T>()
        where mark is not null
        select (mark, method);
}
