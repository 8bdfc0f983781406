namespace Willowgate;

/// <summary>A framework service: a singleton component on the totem container, made at first use.</summary>
public abstract class SingletonTotemBehaviour<T> : Component where T : Component, new()
{
    public static T Instance => Viviri.TotemRuntime.GetOrAdd<T>();
}

/// <summary>Values that scripts share for the whole run.</summary>
[Scripted]
public sealed class SessionTotem : SingletonTotemBehaviour<SessionTotem>
{
    static readonly Dictionary<object, object?> s_storage = [];

    public string SERVER_ID = "", PLAYER_ID = "", UID = "", HeroModelName = "";

    public static void LocalSet(object key, object? obj) => s_storage[key] = obj;

    /// <summary>A value of another type throws.</summary>
    public static T? LocalGet<T>(object key) => s_storage.GetValueOrDefault(key) is { } value ? (T)value : default;
    public static object? LocalGet(object key) => LocalGet<object>(key);
}

/// <summary>An object to which scripts attach guide behaviour.</summary>
[Scripted]
public sealed class GuideTotem : SingletonTotemBehaviour<GuideTotem>;
