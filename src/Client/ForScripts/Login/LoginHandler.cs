namespace Willowgate;

/// <summary>Lets a downloaded script extend the identity that the client sends to a gateway. Scripts call `Init`.</summary>
public static class LoginHandler
{
    const string Path = "NetWork/Gateway/LoginHandler";

    static Action<WhoAmIMessage, IdentityStream>? s_onWhoAmI;

    /// <summary>A further function of the script; the client does not call it.</summary>
    public static Action? OnHandler2 { get; private set; }

    /// <summary>A further function of the script; the client does not call it.</summary>
    public static Action? OnHandler3 { get; private set; }

    public static void Init()
    {
        var script = LuaComponent.instance.NewTable();
        LuaComponent.instance.DoFile(Path, script);
        if (!script.Get<bool>("IsEnable"))
            return;
        s_onWhoAmI = script.Get<Action<WhoAmIMessage, IdentityStream>>("OnWhoAmIHandler");
        OnHandler2 = script.Get<Action>(nameof(OnHandler2));
        OnHandler3 = script.Get<Action>(nameof(OnHandler3));
        UIEventManager.instance.RemoveEvent<WhoAmIMessage, MMO_MemoryStream>(UIEventEnum.IdentityWritten, OnWhoAmIHandler);
        UIEventManager.instance.AddEvent<WhoAmIMessage, MMO_MemoryStream>(UIEventEnum.IdentityWritten, OnWhoAmIHandler);
    }

    public static void Uninit() => s_onWhoAmI = null;

    static void OnWhoAmIHandler(WhoAmIMessage message, MMO_MemoryStream to) => s_onWhoAmI?.Invoke(message, new(to));
}

/// <summary>The stream through which a script appends to the identity.</summary>
public sealed class IdentityStream(MMO_MemoryStream to)
{
    public void WriteByte(int value) => to.WriteByte((byte)value);
    public void WriteInt(int value) => to.WriteInt(value);
    public void WriteUTF8String(string value) => to.WriteUTF8String(value);
}
