using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

[Flags]
enum Callbacks { None = 0, Start = 1, Step = 2, Frame = 4, Late = 8, Move = 16 }

/// <summary>Reflection data of a component class: which callbacks it overrides, which members a template may set.</summary>
sealed class ComponentType
{
    static readonly ConcurrentDictionary<Type, ComponentType> s_all = new();
    static readonly Dictionary<string, Type?> s_byName = [];
    static readonly HashSet<Assembly> s_assemblies = [];

    readonly Type _type;
    Member[]? _members;

    ComponentType(Type type)
    {
        _type = type;
        Callbacks = Overridden("OnStart", Callbacks.Start) | Overridden("OnStep", Callbacks.Step)
            | Overridden("OnFrame", Callbacks.Frame) | Overridden("OnLate", Callbacks.Late)
            | Overridden("OnMove", Callbacks.Move);
        WatchesPose = typeof(IPoseWatcher).IsAssignableFrom(type);
    }

    public Callbacks Callbacks { get; }
    public bool WatchesPose { get; }

    /// <summary>Public fields and properties, and those marked `[Field]`, the base class's first.</summary>
    public Member[] Members => _members ??= Member.Of(_type);

    public static ComponentType Of(Type type) => s_all.GetOrAdd(type, static type => new(type));

    /// <summary>A member by name; its first letter may be written in either case.</summary>
    public Member? Find(string name)
    {
        foreach (var member in Members)
            if (member.IsCalled(name))
                return member;
        return null;
    }

    /// <summary>Registers an assembly's component classes by name.</summary>
    public static void Register(Assembly assembly)
    {
        if (!s_assemblies.Add(assembly))
            return;
        foreach (var type in assembly.GetTypes())
            if (!type.IsAbstract && !type.IsGenericTypeDefinition && typeof(Component).IsAssignableFrom(type))
            {
                // Two classes of one short name are told apart by their full names.
                s_byName[type.Name] = s_byName.TryGetValue(type.Name, out var other) && other != type ? null : type;
                s_byName[type.FullName!] = type;
            }
    }

    /// <summary>The class of that short or full name, or none.</summary>
    public static Type? Named(string className) => s_byName.GetValueOrDefault(className);

    Callbacks Overridden(string method, Callbacks flag) =>
        _type.GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public,
            [])!.DeclaringType == typeof(Component)
            ? Callbacks.None : flag;
}
