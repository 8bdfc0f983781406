using System.Collections;
using System.Reflection;

namespace Willowgate.Tests.WholeGame;

/// <summary>Counts the entries of every collection that client and engine can reach from their static fields, summed by the field that holds it.</summary>
sealed class CollectionSizes
{
    const BindingFlags Declared = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly Assembly[] s_assemblies = [typeof(Game).Assembly, typeof(App).Assembly];

    static readonly FieldInfo[] s_roots =
    [
        .. ClientState.StaticFields.Where(field => s_assemblies.Contains(field.DeclaringType!.Assembly)),
        .. typeof(App).Assembly.GetTypes().Where(type => !type.ContainsGenericParameters && type != typeof(Log))
            .SelectMany(type => type.GetFields(Declared | BindingFlags.Static)),
    ];

    readonly Dictionary<Type, FieldInfo[]> _fields = [];
    readonly Dictionary<Type, PropertyInfo?> _counts = [];
    readonly Dictionary<Type, bool> _mayHold = [];

    public Dictionary<FieldInfo, int> Measure()
    {
        Dictionary<FieldInfo, int> sizes = [];
        HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
        Stack<(object Value, FieldInfo Holder)> waiting = [];
        foreach (var root in s_roots.Where(root => MayHoldCollection(root.FieldType)))
            Visit(root.GetValue(null), root);
        while (waiting.TryPop(out var next))
        {
            var (value, holder) = next;
            if (value is not Array && CountOf(value.GetType()) is { } count)
                sizes[holder] = sizes.GetValueOrDefault(holder) + (int)count.GetValue(value)!;
            if (value is Array array)
                foreach (object? item in array)
                    Visit(item, holder);
            else if (value is Delegate handlers)
                foreach (var handler in handlers.GetInvocationList())
                {
                    sizes[holder] = sizes.GetValueOrDefault(holder) + 1;
                    Visit(handler.Target, holder);
                }
            else
                foreach (var field in FieldsOf(value.GetType()))
                    Visit(field.GetValue(value), s_assemblies.Contains(field.DeclaringType!.Assembly) ? field : holder);
        }
        return sizes;

        void Visit(object? value, FieldInfo holder)
        {
            if (value is not null && MayHoldCollection(value.GetType()) && (value is ValueType || seen.Add(value)))
                waiting.Push((value, holder));
        }
    }

    /// <summary>The fields whose collections have gained at least so many entries.</summary>
    public static IEnumerable<string> Grown(Dictionary<FieldInfo, int> before, Dictionary<FieldInfo, int> after, int entries) =>
        after.Where(size => size.Value - before.GetValueOrDefault(size.Key) >= entries).Select(size => $"{size.Key.DeclaringType!.Name}.{size.Key.Name}");

    /// <summary>Loaded files, the letters of texts, and what belongs to the runtime or the test are left out.</summary>
    bool MayHoldCollection(Type type) => _mayHold.TryGetValue(type, out bool may) ? may : _mayHold[type] = type switch
    {
        { IsArray: true } => MayHoldCollection(type.GetElementType()!),
        { IsEnum: true } or { IsPointer: true } or { IsByRefLike: true } => false,
        { IsInterface: true } => true,
        _ when type.IsAssignableTo(typeof(Asset)) || type.Name == "TextLayout" => false,
        { IsValueType: true } => FieldsOf(type).Length > 0,
        _ => type == typeof(object) || type.IsAssignableTo(typeof(Delegate)) || s_assemblies.Contains(type.Assembly)
            || type.Namespace?.StartsWith("System.Collections", StringComparison.Ordinal) == true,
    };

    PropertyInfo? CountOf(Type type) => _counts.TryGetValue(type, out var count)
        ? count
        : _counts[type] = type.IsAssignableTo(typeof(IEnumerable)) && type is { IsNested: false, IsValueType: false } && !s_assemblies.Contains(type.Assembly)
            ? type.GetProperty("Count")
            : null;

    FieldInfo[] FieldsOf(Type type) => _fields.TryGetValue(type, out var fields) ? fields : _fields[type] = type.IsPrimitive ? [] :
    [
        .. type.GetFields(Declared | BindingFlags.Instance).Where(field => MayHoldCollection(field.FieldType)),
        .. type.BaseType is { } parent ? FieldsOf(parent) : [],
    ];
}
