using System.Runtime.CompilerServices;
using Lua;

namespace Willowgate;

/// <summary>Wraps a script function in a delegate.</summary>
sealed class ScriptDelegate
{
    /// <summary>One for each function, so that a handler can be removed again.</summary>
    static readonly ConditionalWeakTable<LuaFunction, ScriptDelegate> s_all = [];

    readonly ScriptEnvironment _environment;
    readonly LuaFunction _function;

    ScriptDelegate(ScriptEnvironment environment, LuaFunction function) => (_environment, _function) = (environment, function);

    public static Delegate? Make(Type type, LuaFunction function)
    {
        if (!type.IsSubclassOf(typeof(Delegate)) || LuaComponent.Environment is not { } environment)
            return null;
        var call = type.GetMethod("Invoke")!;
        Type[] types = [.. call.GetParameters().Select(parameter => parameter.ParameterType)];
        bool returns = call.ReturnType != typeof(void);
        var form = typeof(ScriptDelegate).GetMethods().SingleOrDefault(method =>
            method.Name == (returns ? nameof(Get) : nameof(Run)) && method.GetParameters().Length == types.Length);
        if (returns)
            types = [.. types, call.ReturnType];
        var bound = types.Length > 0 ? form?.MakeGenericMethod(types) : form;
        return bound?.CreateDelegate(type, s_all.GetValue(function, function => new(environment, function)));
    }

    /// <summary>Makes a game function callable by scripts.</summary>
    public static LuaValue Wrap(Delegate call)
    {
        Type[] types = [.. call.Method.GetParameters().Select(parameter => parameter.ParameterType)];
        return ScriptLibrary.Function(call.Method.Name, arguments =>
        {
            object?[] given = new object?[types.Length];
            for (int index = 0; index < types.Length; index++)
                if (!ScriptValue.TryTo(types[index], index < arguments.Length ? arguments[index] : LuaValue.Nil, out given[index]))
                    throw new ScriptException($"Argument {index + 1} is no {types[index].Name}");
            return ScriptClass.Invoke(() => call.DynamicInvoke(given));
        });
    }

    public void Run() => Call();
    public void Run<A>(A a) => Call(ScriptValue.From(a));
    public void Run<A, B>(A a, B b) => Call(ScriptValue.From(a), ScriptValue.From(b));
    public void Run<A, B, C>(A a, B b, C c) => Call(ScriptValue.From(a), ScriptValue.From(b), ScriptValue.From(c));
    public void Run<A, B, C, D>(A a, B b, C c, D d) =>
        Call(ScriptValue.From(a), ScriptValue.From(b), ScriptValue.From(c), ScriptValue.From(d));
    public R Get<R>() => ScriptValue.To<R>(Call());
    public R Get<A, R>(A a) => ScriptValue.To<R>(Call(ScriptValue.From(a)));
    public R Get<A, B, R>(A a, B b) => ScriptValue.To<R>(Call(ScriptValue.From(a), ScriptValue.From(b)));
    public R Get<A, B, C, R>(A a, B b, C c) => ScriptValue.To<R>(Call(ScriptValue.From(a), ScriptValue.From(b), ScriptValue.From(c)));

    /// <summary>A handler that outlives its script environment does nothing.</summary>
    LuaValue Call(params ReadOnlySpan<LuaValue> arguments) => _environment.IsOver ? LuaValue.Nil : _environment.Call(_function, arguments);
}
