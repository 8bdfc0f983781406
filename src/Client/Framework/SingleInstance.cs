namespace Willowgate;

/// A singleton, created on first use. Main thread only.
public class SingleInstance<T> : Subscriber where T : class, new()
{
    static T? s_instance;

    public static T instance => s_instance ??= new T();
    public static T Instance => instance;
    public static T GetInstance() => instance;

    /// The instance, if it has been made.
    protected static T? Existing => s_instance;

    /// Removes its subscriptions. The next use creates a new instance.
    public void Destroy()
    {
        StopListening();
        s_instance = null;
    }
}

/// A singleton for managers that are never reset.
public class Singleton<T> where T : class, new()
{
    static T? s_instance;

    public static T Instance => s_instance ??= new T();
}
