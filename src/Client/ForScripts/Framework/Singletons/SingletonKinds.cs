namespace Willowgate;

/// <summary>A thread-safe singleton.</summary>
public class SingletonGeneric<T> where T : class, new()
{
    static T? s_instance;
    static object? s_lock;

    /// <summary>A constructor that throws is tried again at the next use.</summary>
    public static T Instance => LazyInitializer.EnsureInitialized(ref s_instance, ref s_lock, static () => new T());
}

public class ViviriSingleton<T> : SingletonGeneric<T> where T : class, new();

public abstract class MonoSingleton<T> : MonoSingleInstance<T> where T : Component, new()
{
    public static T Instance => instance;
}

/// <summary>A singleton component on the singleton container.</summary>
public abstract class SingletonSceneBehaviour<T> : Component where T : Component, new()
{
    public static T Instance => Viviri.SingletonRuntime.GetOrAdd<T>();
    public static T instance => Instance;
}

/// <summary>A singleton component on the global container.</summary>
public abstract class SingletonGlobalBehaviour<T> : Component where T : Component, new()
{
    public static T Instance => Viviri.DontDestroyRuntime.GetOrAdd<T>();
}
