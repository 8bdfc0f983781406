using System.Collections;
using System.Runtime.CompilerServices;
using Lua;

namespace Willowgate;

/// <summary>Converts values between game and scripts.</summary>
static class ScriptValue
{
    /// <summary>Beyond this, Lua numbers lose precision, so such ids are passed as opaque objects.</summary>
    const long MaxExactInteger = 1L << 53;

    static readonly ConditionalWeakTable<object, ScriptObject> s_objects = [];

    /// <summary>Does not box numbers.</summary>
    public static LuaValue From<T>(T value)
    {
        if (typeof(T) == typeof(int))
            return (int)(object)value!;
        if (typeof(T) == typeof(bool))
            return (bool)(object)value!;
        if (typeof(T) == typeof(float))
            return (double)(float)(object)value!;
        if (typeof(T) == typeof(double))
            return (double)(object)value!;
        if (typeof(T) == typeof(string))
            return value is null ? LuaValue.Nil : (string)(object)value;
        return FromAny(value);
    }

    public static LuaValue FromAny(object? value) => value switch
    {
        null => LuaValue.Nil,
        LuaValue known => known,
        LuaTable table => table,
        LuaFunction function => function,
        bool on => on,
        string text => text,
        char letter => $"{letter}",
        UIEventKey key => key.Number,
        long id when id is > MaxExactInteger or < -MaxExactInteger => Wrap(id),
        ulong id when id > (ulong)MaxExactInteger => Wrap(id),
        Enum or sbyte or byte or short or ushort or int or uint or long or ulong or float or double => Convert.ToDouble(value, null),
        Delegate call when ScriptClass.Allows(call.GetType()) => ScriptDelegate.Wrap(call),
        IEnumerable list when ScriptClass.Of(value.GetType()) is null && value is not IDictionary => List(list),
        // Scripts can only pass it on when they do not know its class.
        _ => Wrap(value),
    };

    public static T To<T>(LuaValue value)
    {
        if (typeof(T) == typeof(int) && value.TryRead<double>(out double number))
            return (T)(object)(int)number;
        if (typeof(T) == typeof(float) && value.TryRead<double>(out number))
            return (T)(object)(float)number;
        if (typeof(T) == typeof(bool))
            return (T)(object)value.ToBoolean();
        return TryTo(typeof(T), value, out object? made) ? (T)made! : throw new ScriptException($"{value} is no {typeof(T).Name}");
    }

    /// <summary>False when the type cannot hold it.</summary>
    public static bool TryTo(Type type, LuaValue value, out object? made)
    {
        made = null;
        if (type == typeof(LuaValue))
            made = value;
        else if (type == typeof(Task))
            made = Task.CompletedTask;
        else if (type == typeof(IEnumerator))
            made = Array.Empty<object>().GetEnumerator();
        else if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Task<>))
            return TryTo(type.GenericTypeArguments[0], value, out made)
                && (made = Finished(type.GenericTypeArguments[0], made)) is not null;
        else if (value.Type == LuaValueType.Nil)
            return !type.IsValueType || Nullable.GetUnderlyingType(type) is not null || (made = Activator.CreateInstance(type)) is not null;
        else if (value.TryRead<ScriptObject>(out var wrapped))
            made = wrapped.Target;
        else if (value.TryRead<LuaFunction>(out var function))
            made = type == typeof(object) ? function : ScriptDelegate.Make(type, function);
        else if (value.TryRead<LuaTable>(out var table))
            made = ScriptClass.IsList(type, out var element) ? List(type, element, table) : table;
        else if (value.TryRead<string>(out string? text))
            made = type == typeof(char) && text.Length == 1 ? text[0] : text;
        else if (value.TryRead<double>(out double number))
            made = UIEMEX.NumberFor(Nullable.GetUnderlyingType(type) ?? type, number);
        else if (value.TryRead<bool>(out bool on))
            made = on;
        return type.IsInstanceOfType(made);
    }

    public static string Text(LuaValue value) => value.TryRead<ScriptObject>(out var wrapped) ? wrapped.ToString() : value.ToString();

    public static ScriptObject Wrapper(object value) =>
        value.GetType().IsValueType ? new(value) : s_objects.GetValue(value, static target => new(target));

    static LuaValue Wrap(object value) => LuaValue.FromUserData(Wrapper(value));

    static object Finished(Type type, object? result) =>
        typeof(Task).GetMethod(nameof(Task.FromResult))!.MakeGenericMethod(type).Invoke(null, [result])!;

    static LuaTable List(IEnumerable list)
    {
        var table = new LuaTable();
        int index = 0;
        foreach (object? item in list)
            table[++index] = FromAny(item);
        return table;
    }

    static object List(Type type, Type element, LuaTable table)
    {
        var items = Array.CreateInstance(element, table.ArrayLength);
        for (int index = 0; index < items.Length; index++)
            items.SetValue(TryTo(element, table[index + 1], out object? item)
                ? item
                : throw new ScriptException($"{table[index + 1]} is no {element.Name}"), index);
        return type.IsInstanceOfType(items) ? items : Activator.CreateInstance(type, items)!;
    }
}

/// <summary>A game object as scripts see it.</summary>
sealed class ScriptObject(object target) : ILuaUserData
{
    public object Target => target;

    LuaTable? ILuaUserData.Metatable
    {
        get => ScriptClass.Metatable;
        set => throw new ScriptException("Objects of the game stay as they are");
    }
    Span<LuaValue> ILuaUserData.UserValues => default;
    public override string ToString() => target is long or ulong ? target.ToString()! : target.GetType().Name;
}
