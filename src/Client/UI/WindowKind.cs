using System.Collections.Concurrent;
using System.Reflection;

namespace Willowgate;

/// <summary>One class of windows, as its `[Window]` describes it.</summary>
sealed record WindowKind(Type Type, WindowAttribute Row)
{
    static readonly WindowAttribute s_plain = new();
    static readonly ConcurrentDictionary<Type, WindowKind> s_all = new();
    static readonly Lazy<Dictionary<string, Type>> s_byName = new(() => typeof(WindowKind).Assembly.GetTypes()
        .Where(static type => !type.IsAbstract && typeof(IUIPanel).IsAssignableFrom(type))
        .ToDictionary(static type => type.Name));

    /// <summary>The manager's key, typed or not.</summary>
    public string Name => Type.Name;
    public string Template => Row.Template ?? Name;

    public static WindowKind Of(Type type) =>
        s_all.GetOrAdd(type, static type => new(type, type.GetCustomAttribute<WindowAttribute>() ?? s_plain));

    /// <summary>Names come from tables, buttons and scripts: only window classes may be created by name.</summary>
    public static WindowKind? Named(string name) => s_byName.Value.TryGetValue(name, out var type) ? Of(type) : null;
}
