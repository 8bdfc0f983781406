using Lua;

namespace Willowgate;

/// <summary>A script table as the game sees it.</summary>
public sealed class ScriptTable
{
    internal ScriptTable(LuaTable table) => Table = table;

    internal LuaTable Table { get; }

    /// <summary>A value, or a function as a delegate, by its path: "Shop.IsOpen". The default value when
    /// it is missing or of another type.</summary>
    public T? Get<T>(string path)
    {
        LuaValue found = Table;
        foreach (string name in path.Split('.'))
            found = found.TryRead<LuaTable>(out var table) ? Find(table, name) : LuaValue.Nil;
        return found.Type != LuaValueType.Nil && ScriptValue.TryTo(typeof(T), found, out object? made) ? (T?)made : default;
    }

    static LuaValue Find(LuaTable table, string name)
    {
        var own = table[name];
        return own.Type == LuaValueType.Nil && table.Metatable?["__index"].TryRead<LuaTable>(out var behind) == true ? behind[name] : own;
    }
}
