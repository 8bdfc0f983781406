using Lua;

namespace Willowgate;

/// <summary>A script function that replaces a method. The build adds a slot to each feature method and, for a filled slot, calls to these
/// members in order; an empty slot costs one null check.</summary>
public sealed class ScriptPatch
{
    readonly ScriptEnvironment _environment;
    readonly LuaFunction _function;

    /// <summary>The environment of the call that is being prepared.</summary>
    static ScriptEnvironment? s_running;

    /// <summary>Where the call begins on the environment's stack, and how many of its results were taken.</summary>
    static int s_at, s_taken;

    internal ScriptPatch(ScriptEnvironment environment, LuaFunction function) => (_environment, _function) = (environment, function);

    /// <summary>False: the method's own body runs, as it does on any thread but the main one.</summary>
    public static bool Begin(ScriptPatch? patch)
    {
        if (patch is null || !MainThread.IsCurrent)
            return false;
        s_running = patch._environment;
        s_at = patch._environment.Push(patch._function);
        return true;
    }

    public static void Give<T>(T argument) => s_running!.Push(ScriptValue.From(argument));

    public static void Call()
    {
        s_running!.Run(s_at);
        s_taken = 0;
    }

    /// <summary>The result, then the ref and out parameters.</summary>
    public static T Take<T>() => ScriptValue.To<T>(s_running!.Result(s_taken++));
}
