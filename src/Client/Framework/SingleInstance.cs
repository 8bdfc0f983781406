namespace Willowgate;

/// The one instance of a class, made at its first use. Main thread only.
public class SingleInstance<T> : Subscriber where T : class, new()
{
    static T? s_instance;

    public static T instance => s_instance ??= new T();
    public static T Instance => instance;
    public static T GetInstance() => instance;

    /// The instance, if it has been made.
    protected static T? Existing => s_instance;

    /// Ends what it listens to. The next use makes a fresh one.
    public void Destroy()
    {
        StopListening();
        s_instance = null;
    }
}

/// The same for managers that are never emptied.
public class Singleton<T> where T : class, new()
{
    static T? s_instance;

    public static T Instance => s_instance ??= new T();
}
