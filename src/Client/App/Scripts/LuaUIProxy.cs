using Lua;

namespace Willowgate;

/// <summary>The functions that a script keeps for one object of the game, in a global table named after it: "pan_Shop" has `Shop`, its copy
/// "pan_Shop(Clone)" has `ShopView`. The object is their `self`.</summary>
public sealed class LuaUIProxy
{
    readonly ScriptEnvironment? _environment;
    readonly Dictionary<string, LuaFunction> _functions = [];
    readonly LuaValue _self;

    public LuaUIProxy(string name, object self, params ReadOnlySpan<string> functions)
    {
        _environment = LuaComponent.Environment;
        _self = ScriptValue.FromAny(self);
        if (_environment is null || !_environment.Global[TableName(name)].TryRead<LuaTable>(out var table))
            return;
        table["self"] = _self;
        foreach (string function in functions)
            if (table[function].TryRead<LuaFunction>(out var found))
                _functions[function] = found;
    }

    /// <summary>Calls the function with the object and an optional value. True when the script reports that it handled the call.</summary>
    public bool Call(string function, object? value = null) => CallWith(function, _self, ScriptValue.FromAny(value));

    /// <summary>Calls the function with these values alone.</summary>
    internal bool CallWith(string function, params ReadOnlySpan<LuaValue> values) =>
        Has(function) && _environment!.Call(_functions[function], values).ToBoolean();

    /// <summary>False after the script environment has been disposed or restarted.</summary>
    public bool Has(string function) => _environment is { IsOver: false } && _functions.ContainsKey(function);

    internal static string TableName(string name)
    {
        int copy = name.IndexOf("(Clone)", StringComparison.Ordinal);
        return (copy >= 0 ? name[..copy] + "View" : name).Replace("pan_", "", StringComparison.Ordinal);
    }
}
