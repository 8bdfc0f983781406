using Lua;

namespace Willowgate;

/// Lets a script that is fetched with the resources have a say in how the game introduces itself to a gateway. Scripts begin it.
public static class LoginHandler
{
    const string Path = "NetWork/Gateway/LoginHandler";

    static Action<WhoAmIMessage, IdentityStream>? s_onWhoAmI;

    /// Two more functions of the script, for whoever wants to call them.
    public static Action? OnHandler2 { get; private set; }
    public static Action? OnHandler3 { get; private set; }

    public static void Init()
    {
        if (LuaComponent.Module(Path) is not { } table || !table["IsEnable"].ToBoolean())
            return;
        s_onWhoAmI = Function<Action<WhoAmIMessage, IdentityStream>>(table, "OnWhoAmIHandler");
        OnHandler2 = Function<Action>(table, nameof(OnHandler2));
        OnHandler3 = Function<Action>(table, nameof(OnHandler3));
        UIEventManager.instance.RemoveEvent<WhoAmIMessage, MMO_MemoryStream>(UIEventEnum.IdentityWritten, OnWhoAmIHandler);
        UIEventManager.instance.AddEvent<WhoAmIMessage, MMO_MemoryStream>(UIEventEnum.IdentityWritten, OnWhoAmIHandler);
    }

    public static void Uninit() => s_onWhoAmI = null;

    static void OnWhoAmIHandler(WhoAmIMessage message, MMO_MemoryStream to) => s_onWhoAmI?.Invoke(message, new(to));

    static T? Function<T>(LuaTable table, string name) where T : Delegate =>
        table[name].TryRead<LuaFunction>(out var function) ? (T?)ScriptDelegate.Make(typeof(T), function) : null;
}

/// What a script may add to the record with which the game introduces itself.
public sealed class IdentityStream(MMO_MemoryStream to)
{
    public void WriteByte(int value) => to.WriteByte((byte)value);
    public void WriteInt(int value) => to.WriteInt(value);
    public void WriteUTF8String(string value) => to.WriteUTF8String(value);
}
