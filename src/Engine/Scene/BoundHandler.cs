using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Linq.Expressions;
using System.Reflection;

namespace Engine;

/// <summary>A call that a template names. It is kept as data, so that a clone can bind it to its own components.</summary>
sealed class BoundHandler(SceneObject sender, Component target, MethodInfo method, object?[]? fixedArguments)
{
    /// <summary>Placeholders among the fixed arguments for the signal's sender and value.</summary>
    internal static readonly object TheSender = new(), TheValue = new();

    delegate object? General(Component target, object?[] arguments);

    static readonly ConcurrentDictionary<MethodInfo, General> s_general = new();

    readonly ParameterInfo[] _parameters = method.GetParameters();
    Delegate? _call;

    public SceneObject Sender => sender;

    public void Run<T>(SceneObject from, T value)
    {
        if (!target.IsAlive)
            return;
        _call ??= Direct<T>() ?? s_general.GetOrAdd(method, Compile);
        switch (_call)
        {
            case Action plain: plain(); break;
            case Action<SceneObject> withSender: withSender(from); break;
            case Action<T> withValue: withValue(value); break;
            case Action<SceneObject, T> withBoth: withBoth(from, value); break;
            default:
                if (((General)_call)(target, Arguments(from, value)) is IEnumerator routine)
                    target.Run(routine);
                break;
        }
    }

    /// <summary>The same call between the copies of sender, target and arguments, where they were copied too.</summary>
    public BoundHandler ForClone() => new(CloneMap.Of(sender), CloneMap.Of(target), method,
        fixedArguments?.Select(static argument => argument is Handle handle ? CloneMap.Of(handle) : argument).ToArray());

    /// <summary>Common signatures are called directly, without an argument array.</summary>
    Delegate? Direct<T>()
    {
        if (fixedArguments is not null || method.ReturnType != typeof(void))
            return null;
        object? self = method.IsStatic ? null : target;
        Type? form = _parameters.Length switch
        {
            0 => typeof(Action),
            1 when _parameters[0].ParameterType == typeof(SceneObject) => typeof(Action<SceneObject>),
            1 when _parameters[0].ParameterType == typeof(T) => typeof(Action<T>),
            2 when _parameters[0].ParameterType == typeof(SceneObject) && _parameters[1].ParameterType == typeof(T) =>
                typeof(Action<SceneObject, T>),
            _ => null,
        };
        return form is null ? null : Delegate.CreateDelegate(form, self, method);
    }

    object?[] Arguments(SceneObject from, object? value)
    {
        object?[] passed = new object?[_parameters.Length];
        for (int i = 0; i < passed.Length; i++)
        {
            Type type = _parameters[i].ParameterType;
            object? given = fixedArguments is null
                ? (i == 0 && typeof(Handle).IsAssignableFrom(type) ? TheSender : TheValue)
                : i < fixedArguments.Length ? fixedArguments[i] : null;
            passed[i] = Fit(ReferenceEquals(given, TheSender) ? from : ReferenceEquals(given, TheValue) ? value : given, type);
        }
        return passed;
    }

    static object? Fit(object? given, Type type)
    {
        if (given is SceneObject owner && typeof(Component).IsAssignableFrom(type))
            given = owner.Get(type);
        if (given is null)
            return type.IsValueType ? Activator.CreateInstance(type) : null;
        if (type.IsInstanceOfType(given))
            return given;
        return type.IsEnum ? Enum.ToObject(type, given) : Convert.ChangeType(given, type, CultureInfo.InvariantCulture);
    }

    static General Compile(MethodInfo method)
    {
        var target = Expression.Parameter(typeof(Component));
        var arguments = Expression.Parameter(typeof(object?[]));
        Expression call = Expression.Call(
            method.IsStatic ? null : Expression.Convert(target, method.DeclaringType!), method,
            method.GetParameters().Select((parameter, i) =>
                Expression.Convert(Expression.ArrayIndex(arguments, Expression.Constant(i)), parameter.ParameterType)));
        call = method.ReturnType == typeof(void)
            ? Expression.Block(call, Expression.Constant(null))
            : Expression.Convert(call, typeof(object));
        return Expression.Lambda<General>(call, target, arguments).Compile();
    }
}
