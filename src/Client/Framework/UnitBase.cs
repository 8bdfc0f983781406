namespace Willowgate;

/// Base of objects that are built from a resource and own a scene object: units and windows.
public abstract class UnitBase : Component
{
    /// The resource that it is built from.
    [Own] public string m_resourceName { get; set; } = "";

    public abstract void InitResource(string name, Action<bool>? done);

    /// Removes the whole object at once.
    public new virtual void Destroy()
    {
        if (IsAlive)
            Owner.DestroyNow();
    }

    public virtual void Free() { }
}

/// Makes units on objects of their own.
public static class GameUnitCreater
{
    public static T CreateGameUnit<T>() where T : UnitBase, new() => new SceneObject(typeof(T).FullName!).Add<T>();

    /// A window that a script runs, if there is a template of that name.
    public static Func<string, UnitBase?> CreateScriptWindow { get; set; } = static _ => null;

    /// Names come from tables, buttons and scripts, so only units and script windows can be made by them; any other name gives none.
    public static UnitBase? CreateGameUnit(string className) =>
        ClassOf(className) ? (UnitBase?)new SceneObject(className).Add(className) : CreateScriptWindow(className);

    static bool ClassOf(string name) =>
        typeof(GameUnitCreater).Assembly.GetType($"{nameof(Willowgate)}.{name}") is { IsAbstract: false } type
            && type.IsSubclassOf(typeof(UnitBase));
}
