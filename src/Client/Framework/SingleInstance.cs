namespace Willowgate;

/// The one instance of a class, made at its first use. Main thread only.
public class SingleInstance<T> where T : class, new()
{
    static T? s_instance;

    public static T instance => s_instance ??= new T();
    public static T Instance => instance;
    public static T GetInstance() => instance;

    /// The next use makes a fresh one.
    public void Destroy() => s_instance = null;
}

/// The same for managers that are never emptied.
public class Singleton<T> where T : class, new()
{
    static T? s_instance;

    public static T Instance => s_instance ??= new T();
}
