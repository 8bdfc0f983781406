using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Compiles the program's methods on a thread of its own while the first screens show. The runtime would otherwise compile each at
/// its first call, on the main thread: some hundred in the frame in which a window first opens.</summary>
public static class Precompiler
{
    const BindingFlags Declared =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    static bool s_isStarted;

    /// <summary>The engine, then these assemblies. Without a window or reading ahead nobody waits
    /// for a frame, and nothing is done.</summary>
    public static void Start(params Assembly[] assemblies)
    {
        if (!Assets.ReadsAhead || App.Options.Headless || s_isStarted)
            return;
        s_isStarted = true;
        new Thread(() => Run([typeof(App).Assembly, .. assemblies])) { IsBackground = true, Name = nameof(Precompiler) }.Start();
    }

    static void Run(Assembly[] assemblies)
    {
        HashSet<Type> done = [];
        foreach (var type in assemblies.SelectMany(static assembly => assembly.GetTypes()))
        {
            if (type.ContainsGenericParameters || type.IsAssignableTo(typeof(Delegate)))
                continue;
            CompileWithBases(type);
            if (!type.IsAbstract && type.IsAssignableTo(typeof(Component)))
                foreach (var member in ComponentType.Of(type).Members)
                    CompileWithBases(member.GetType());
        }

        // A generic class has code only once its arguments are known, as they are where it is a base class.
        void CompileWithBases(Type? type)
        {
            for (; type is not null && assemblies.Contains(type.Assembly) && done.Add(type); type = type.BaseType)
                Compile(type);
        }
    }

    static void Compile(Type type)
    {
        RuntimeTypeHandle[] arguments = [.. type.GenericTypeArguments.Select(static argument => argument.TypeHandle)];
        foreach (var method in type.GetMethods(Declared).Concat<MethodBase>(type.GetConstructors(Declared)))
            if (method is { IsAbstract: false, ContainsGenericParameters: false }
                && !method.Attributes.HasFlag(MethodAttributes.PinvokeImpl))
                RuntimeHelpers.PrepareMethod(method.MethodHandle, arguments);
    }
}
