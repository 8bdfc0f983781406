using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using System.Runtime.CompilerServices;
using Lua;

namespace Willowgate;

/// <summary>What scripts see of a class: public members of simple types, lists, functions and classes that they see
/// too. Everything else is hidden.</summary>
sealed class ScriptClass
{
    const BindingFlags Public = BindingFlags.Public | BindingFlags.FlattenHierarchy;

    static readonly Type[] s_geometry = [typeof(Vector2), typeof(Vector3), typeof(Quaternion)];

    /// <summary>In the assembly of the tables, but no table: the loader, and the folders of the machine.</summary>
    static readonly Type[] s_closed = [typeof(GameTables), typeof(PathCreater)];

    static readonly Dictionary<Type, ScriptClass?> s_all = [];
    static readonly Lazy<Dictionary<string, Type>> s_byName = new(static () =>
        new[] { typeof(ScriptClass), typeof(Component), typeof(IRecord), typeof(GameTables) }
            .SelectMany(known => known.Assembly.GetTypes()).Concat(s_geometry)
            .Where(type => type.IsPublic && IsKnown(type)).DistinctBy(type => type.Name).ToDictionary(type => type.Name));

    readonly Type _type;
    readonly Dictionary<(string Name, bool IsStatic), Func<object?, LuaValue>?> _readers = [];

    ScriptClass(Type type) => _type = type;

    /// <summary>The metatable shared by all game objects.</summary>
    public static LuaTable Metatable { get; } = MakeMetatable();

    public static ScriptClass? Of(Type type)
    {
        if (!s_all.TryGetValue(type, out var known))
            s_all[type] = known = IsKnown(type) ? new(type) : null;
        return known;
    }

    public static ScriptClass? Named(string name) => s_byName.Value.TryGetValue(name, out var type) ? Of(type) : null;

    public static bool Allows(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type.IsByRef || type.IsPointer)
            return false;
        if (type == typeof(void) || type == typeof(string) || type.IsPrimitive || type.IsEnum || type == typeof(Task) || IsKnown(type))
            return true;
        if (type == typeof(object) || type.IsSubclassOf(typeof(UIEventKey)))
            return true;
        if (type.IsSubclassOf(typeof(Delegate)) && type.GetMethod("Invoke") is { } call)
            return Allows(call.ReturnType) && call.GetParameters().All(parameter => Allows(parameter.ParameterType));
        return IsList(type, out var element) && Allows(element);
    }

    public static bool IsList(Type type, [NotNullWhen(true)] out Type? element)
    {
        element = type.IsArray ? type.GetElementType()
            : type.IsGenericType && type.GenericTypeArguments.Length == 1 && typeof(IEnumerable).IsAssignableFrom(type)
            ? type.GenericTypeArguments[0] : null;
        return element is not null;
    }

    static bool IsKnown(Type type) => !type.IsDefined(typeof(NoScriptAttribute), false) && (type.IsDefined(typeof(ScriptedAttribute), false)
        || typeof(Component).IsAssignableFrom(type) && type.Assembly == typeof(Component).Assembly
        || type.Assembly == typeof(GameTables).Assembly && type.IsVisible && !s_closed.Contains(type) || s_geometry.Contains(type)
        || typeof(IRecord).IsAssignableFrom(type) || type == typeof(SceneObject) || type == typeof(Handle) || type == typeof(UIEventEnum)
        || type == typeof(Signal) || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Signal<>));

    LuaValue Get(object? self, string name)
    {
        if (IsSecret(self))
            throw Missing(name);
        var key = (name, self is null);
        if (!_readers.TryGetValue(key, out var read))
            _readers[key] = read = Reader(name, self is null);
        return read is not null ? read(self) : throw Missing(name);
    }

    void Set(object? self, string name, LuaValue value)
    {
        if (IsSecret(self))
            throw Missing(name);
        var flags = Scope(self is null);
        if (_type.GetProperty(name, flags) is { SetMethod: { IsPublic: true } setter } property
            && IsOpen(property, property.PropertyType) && !setter.IsDefined(typeof(NoScriptAttribute)))
            property.SetValue(self, Convert(property.PropertyType, value));
        else if (_type != typeof(EventDeleManager)
            && _type.GetField(name, flags) is { IsInitOnly: false, IsLiteral: false } field && IsOpen(field, field.FieldType))
            field.SetValue(self, Convert(field.FieldType, value));
        else
            throw Missing(name);
    }

    Func<object?, LuaValue>? Reader(string name, bool isStatic)
    {
        var flags = Scope(isStatic);
        if (_type.GetProperty(name, flags) is { GetMethod.IsPublic: true } property && property.GetIndexParameters().Length == 0
            && IsOpen(property, property.PropertyType))
            return self => ScriptValue.FromAny(property.GetValue(self));
        if (_type.GetField(name, flags) is { } field && IsOpen(field, field.FieldType))
            return self => ScriptValue.FromAny(field.GetValue(self));
        MethodInfo[] methods =
            [.. _type.GetMethods(flags).Where(method => method.Name == name && !method.IsSpecialName && !method.ContainsGenericParameters
            && IsOwn(method) && !TakesAnyClass(method) && IsOpen(method, Answer(method))
            && method.GetParameters().All(parameter => Allows(parameter.ParameterType)))];
        if (methods.Length == 0)
            return null;
        var function = ScriptLibrary.Function(name, arguments => Call(methods, isStatic, arguments));
        return _ => function;
    }

    /// <summary>An object has what its class has, too: whether a member needs its object is the game's own affair.</summary>
    static BindingFlags Scope(bool isStatic) => Public | BindingFlags.Static | (isStatic ? default : BindingFlags.Instance);

    /// <summary>Calls the first overload that accepts the arguments. Optional parameters may be omitted.</summary>
    LuaValue Call(MethodInfo[] methods, bool isStatic, ReadOnlySpan<LuaValue> arguments)
    {
        object? self = null;
        if (!isStatic)
        {
            if (arguments.Length == 0 || !arguments[0].TryRead<ScriptObject>(out var wrapped)
                || !_type.IsInstanceOfType(self = wrapped.Target))
                throw new ScriptException($"{_type.Name}:{methods[0].Name} is called with a colon");
            arguments = arguments[1..];
        }
        foreach (var method in methods)
            if (Fits(method, arguments) is { } fitting)
                return Invoke(() => method.Invoke(self, fitting));
        var overloads =
            methods.Select(method => $"({string.Join(", ", method.GetParameters().Select(parameter => parameter.ParameterType.Name))})");
        throw new ScriptException($"{_type.Name}.{methods[0].Name} takes {string.Join(" or ", overloads)}");
    }

    LuaValue New(ReadOnlySpan<LuaValue> arguments)
    {
        if (typeof(Handle).IsAssignableFrom(_type) || _type.IsAbstract)
            throw new ScriptException($"Scripts cannot make a {_type.Name}");
        foreach (var constructor in _type.GetConstructors())
            if (Fits(constructor, arguments) is { } fitting)
                return Invoke(() => constructor.Invoke(fitting));
        throw new ScriptException($"{_type.Name} cannot be made of these");
    }

    static object?[]? Fits(MethodBase method, ReadOnlySpan<LuaValue> arguments)
    {
        var parameters = method.GetParameters();
        if (parameters is [.., var last] && last.IsDefined(typeof(ParamArrayAttribute)))
            arguments = GatherRest(arguments, parameters.Length - 1);
        if (arguments.Length > parameters.Length)
            return null;
        object?[] fitting = new object?[parameters.Length];
        for (int index = 0; index < parameters.Length; index++)
            if (index >= arguments.Length)
            {
                if (!parameters[index].HasDefaultValue)
                    return null;
                fitting[index] = parameters[index].DefaultValue;
            }
            else if (parameters[index].ParameterType.IsByRefLike
                || !ScriptValue.TryTo(parameters[index].ParameterType, arguments[index], out fitting[index]))
                return null;
        return fitting;
    }

    /// <summary>The arguments from `first` on as one table, unless they are one already.</summary>
    static ReadOnlySpan<LuaValue> GatherRest(ReadOnlySpan<LuaValue> arguments, int first)
    {
        if (arguments.Length < first || arguments[first..] is [{ Type: LuaValueType.Table }])
            return arguments;
        var rest = new LuaTable();
        for (int index = first; index < arguments.Length; index++)
            rest[index - first + 1] = arguments[index];
        return (LuaValue[])[.. arguments[..first], rest];
    }

    internal static LuaValue Invoke(Func<object?> call)
    {
        try
        {
            return ScriptValue.FromAny(call());
        }
        catch (TargetInvocationException e) when (e.InnerException is { } cause)
        {
            throw new ScriptException(cause.Message, cause);
        }
    }

    object? Convert(Type type, LuaValue value) =>
        ScriptValue.TryTo(type, value, out object? made) ? made : throw new ScriptException($"{value} is no {type.Name}");

    /// <summary>A field for a password, and the label that shows it.</summary>
    static bool IsSecret(object? self) => self is TextField { IsSecret: true } or Label { IsSecret: true };

    /// <summary>Of what every object has, only a text that the class writes itself: that of a record would show what is hidden.</summary>
    static bool IsOwn(MethodInfo method) => method.GetBaseDefinition().DeclaringType != typeof(object)
        || method.Name == nameof(ToString) && method.DeclaringType == method.ReflectedType
        && !method.IsDefined(typeof(CompilerGeneratedAttribute), false);

    /// <summary>Scripts have `GetComponentSafe` instead, which refuses the classes that they do not know.</summary>
    static bool TakesAnyClass(MethodInfo method) => method.DeclaringType == typeof(SceneObject) && method.ReturnType == typeof(Component);

    /// <summary>What the function gives, at once or later.</summary>
    static Type Answer(MethodInfo method) => method.ReturnType is { IsGenericType: true } type
        && type.GetGenericTypeDefinition() == typeof(Task<>) ? type.GenericTypeArguments[0] : method.ReturnType;

    static bool IsOpen(MemberInfo member, Type type) => !member.IsDefined(typeof(NoScriptAttribute)) && Allows(type);

    ScriptException Missing(string name) => new($"{_type.Name} has no {name} for scripts");

    static LuaTable MakeMetatable()
    {
        var table = new LuaTable();
        table["__index"] =
            ScriptLibrary.Function("index", static arguments => Target(arguments[0], out object? self).Get(self, arguments[1].ToString()));
        table["__newindex"] = ScriptLibrary.Function("newindex", static arguments =>
        {
            Target(arguments[0], out object? self).Set(self, arguments[1].ToString(), arguments[2]);
            return LuaValue.Nil;
        });
        table["__call"] =
            ScriptLibrary.Function("new", static arguments => arguments[0].Read<ScriptObject>() is { Target: ScriptClass made }
            ? made.New(arguments[1..])
            : throw new ScriptException("Only classes can be called"));
        table["__eq"] = ScriptLibrary.Function("eq", static arguments =>
            arguments[0].TryRead<ScriptObject>(out var first) && arguments[1].TryRead<ScriptObject>(out var second)
            && first.Target.Equals(second.Target));
        table["__tostring"] = ScriptLibrary.Function("tostring", static arguments => arguments[0].Read<ScriptObject>().ToString());
        table["__metatable"] = false;
        return table;
    }

    static ScriptClass Target(LuaValue value, out object? self)
    {
        self = value.TryRead<ScriptObject>(out var wrapped) ? wrapped.Target : throw new ScriptException("This is no object of the game");
        if (self is ScriptClass itself)
        {
            self = null;
            return itself;
        }
        return Of(self.GetType()) ?? throw new ScriptException($"Scripts know nothing of {self.GetType().Name}");
    }
}
