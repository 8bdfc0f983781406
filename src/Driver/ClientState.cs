using System.Reflection;
using System.Runtime.CompilerServices;

namespace Willowgate.Driving;

/// <summary>Resets the client between runs. At its first call it records every static field of the client and the tables, and the objects
/// and collections that they hold; later calls restore all of it. So a new singleton, bus, seam or registry needs no line here.</summary>
public static class ClientState
{
    const BindingFlags Declared = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly Assembly[] s_assemblies = [typeof(Game).Assembly, typeof(GameTables).Assembly];
    static readonly Type[] s_types = [.. s_assemblies.SelectMany(TypesWithState)];
    static readonly List<(object? Owner, FieldInfo Field, object? Value)> s_fields = [];
    static readonly List<(Array Array, Array Copy)> s_arrays = [];
    static readonly HashSet<object> s_recorded = new(ReferenceEqualityComparer.Instance);

    public static IEnumerable<FieldInfo> StaticFields =>
        s_types.SelectMany(type => type.GetFields(Declared | BindingFlags.Static)).Where(member => !member.IsLiteral);

    /// <summary>Engine and client are as they were before the first frame. The first call must come
    /// before the client is first used.</summary>
    public static void Reset()
    {
        // A test runner may call from another thread each time.
        MainThread.Claim();
        if (s_fields.Count == 0)
            Record();
        GatewayClient.Inst.Disconnect();
        App.Reset();
        // What workers still post belongs to the run that has ended.
        BackgroundWork.WaitUntilIdle(includesHttp: false);
        App.Reset();
        foreach (var (owner, field, value) in s_fields)
            field.SetValue(owner, value);
        foreach (var (array, copy) in s_arrays)
            copy.CopyTo(array, 0);
    }

    static void Record()
    {
        // All first: an initializer may register something with another class.
        foreach (var type in s_types)
            RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        foreach (var field in StaticFields)
        {
            object? value = field.GetValue(null);
            if (!field.IsInitOnly)
                s_fields.Add((null, field, value));
            Record(value);
        }
    }

    static void Record(object? value)
    {
        if (value is null || !CanChange(value.GetType()) || !s_recorded.Add(value))
            return;
        if (value is Array array)
        {
            s_arrays.Add((array, (Array)array.Clone()));
            if (!array.GetType().GetElementType()!.IsPrimitive)
                foreach (object? element in array)
                    Record(element);
            return;
        }
        for (var type = value.GetType(); type is not null; type = type.BaseType)
            foreach (var field in type.GetFields(Declared | BindingFlags.Instance))
            {
                object? inner = field.GetValue(value);
                // A struct is restored as a whole by whatever holds it.
                if (!type.IsValueType && !field.IsInitOnly)
                    s_fields.Add((value, field, inner));
                Record(inner);
            }
    }

    /// <summary>Other objects of the runtime (lazy values, weak tables, concurrent collections)
    /// serve as caches and are left alone.</summary>
    static bool CanChange(Type type) => !type.IsEnum && !type.IsAssignableTo(typeof(Delegate))
        && (type.IsSZArray || s_assemblies.Contains(type.Assembly)
            || type.Namespace == typeof(List<>).Namespace || type.IsAssignableTo(typeof(ITuple)));

    static IEnumerable<Type> TypesWithState(Assembly assembly) => assembly.GetTypes().Concat(GenericInstances(assembly))
        .SelectMany(WithBaseTypes)
        .Where(type => s_assemblies.Contains(type.Assembly) && !type.ContainsGenericParameters && !type.IsEnum && !type.HasElementType)
        .Where(type => !type.Name.StartsWith('<') && type.DeclaringType?.Name.StartsWith('<') != true)
        .Distinct();

    static IEnumerable<Type> WithBaseTypes(Type? type)
    {
        for (; type is not null; type = type.BaseType)
            yield return type;
    }

    /// <summary>Each instance of a generic class has statics of its own. Those that nothing derives from
    /// are listed only in the metadata.</summary>
    static List<Type> GenericInstances(Assembly assembly)
    {
        const int FirstToken = 0x1B000001;
        List<Type> found = [];
        for (int token = FirstToken; ; token++)
            try
            {
                found.Add(assembly.ManifestModule.ResolveType(token));
            }
            catch (ArgumentOutOfRangeException)
            {
                return found;
            }
            catch (ArgumentException)
            {
                // It depends on the type parameters of the code that uses it.
            }
    }
}
