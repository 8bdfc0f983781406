namespace Willowgate;

/// A singleton component. It is created at first use, on an object named after the class, and outlives every change of scene.
public abstract class MonoSingleInstanceDontDestroy<T> : Component where T : Component, new()
{
    static T? s_instance;

    public static T instance => s_instance.Live() ?? (s_instance = new SceneObject(typeof(T).Name) { Persistent = true }.Add<T>());
    public static T GetInstance() => instance;

    /// An overriding class calls this one too.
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

/// A singleton component that lasts for the current scene only.
public abstract class MonoSingleInstance<T> : Component where T : Component, new()
{
    static T? s_instance;

    public static T instance => s_instance.Live() ?? (s_instance = new SceneObject(typeof(T).Name).Add<T>());
    public static T GetInstance() => instance;

    protected override void OnCreated() => s_instance = Owner.Get<T>();
}

/// A singleton component that is never created on demand.
public abstract class MonoSingleInstanceNoCreate<T> : Component where T : Component, new()
{
    static T? s_instance;

    public static T? instance => s_instance.Live();
    public static T? GetInstance() => instance;

    protected override void OnCreated() => s_instance = Owner.Get<T>();
}
