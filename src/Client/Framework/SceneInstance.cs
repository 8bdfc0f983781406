namespace Willowgate;

/// <summary>A singleton component. It is created at first use, on an object named after the class, and
/// outlives every change of scene.</summary>
public abstract class MonoSingleInstanceDontDestroy<T> : Component where T : Component, new()
{
    static T? s_instance;

    public static T instance => s_instance.Live() ?? (s_instance = new SceneObject(typeof(T).Name) { Persistent = true }.Add<T>());
    public static T GetInstance() => instance;

    /// <summary>An overriding class calls this one too.</summary>
    protected override void OnCreated()
    {
        s_instance = Owner.Get<T>();
        Owner.Persistent = true;
    }

    public void DestroyThis()
    {
        s_instance.Live()?.DestroyNow();
        s_instance = null;
    }
}

/// <summary>A singleton component that lasts for the current scene only.</summary>
public abstract class MonoSingleInstance<T> : Component where T : Component, new()
{
    static T? s_instance;

    public static T instance => s_instance.Live() ?? (s_instance = new SceneObject(typeof(T).Name).Add<T>());
    public static T GetInstance() => instance;

    protected override void OnCreated() => s_instance = Owner.Get<T>();
}

/// <summary>A singleton component that is never created on demand.</summary>
public abstract class MonoSingleInstanceNoCreate<T> : Component where T : Component, new()
{
    static T? s_instance;

    public static T? instance => s_instance.Live();
    public static T? GetInstance() => instance;

    protected override void OnCreated() => s_instance = Owner.Get<T>();
}
