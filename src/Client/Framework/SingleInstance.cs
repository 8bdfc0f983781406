namespace Willowgate;

/// <summary>A singleton, created on first use. Main thread only.</summary>
public class SingleInstance<T> : Subscriber where T : class, new()
{
    static T? s_instance;

    public static T instance => s_instance ??= new T();
    public static T Instance => instance;
    public static T GetInstance() => instance;

    /// <summary>The instance, if it has been made.</summary>
    protected static T? Existing => s_instance;

    /// <summary>Removes its subscriptions. The next use creates a new instance.</summary>
    public void Destroy()
    {
        StopListening();
        s_instance = null;
    }
}

/// <summary>A singleton for managers that are never reset.</summary>
public class Singleton<T> where T : class, new()
{
    static T? s_instance;

    public static T Instance => s_instance ??= new T();
}
