namespace Willowgate;

/// A thread-safe singleton.
public class SingletonGeneric<T> where T : class, new()
{
    static T? s_instance;
    static object? s_lock;

    /// A constructor that throws is tried again at the next use.
    public static T Instance => LazyInitializer.EnsureInitialized(ref s_instance, ref s_lock, static () => new T());
}

public class ViviriSingleton<T> : SingletonGeneric<T> where T : class, new();

public abstract class MonoSingleton<T> : MonoSingleInstance<T> where T : Component, new()
{
    public static T Instance => instance;
}

/// A singleton component on the singleton container.
public abstract class SingletonSceneBehaviour<T> : Component where T : Component, new()
{
    public static T Instance => Viviri.SingletonRuntime.GetOrAdd<T>();
    public static T instance => Instance;
}

/// A singleton component on the global container.
public abstract class SingletonGlobalBehaviour<T> : Component where T : Component, new()
{
    public static T Instance => Viviri.DontDestroyRuntime.GetOrAdd<T>();
}
