namespace Willowgate;

/// <summary>Base of objects that are built from a resource and own a scene object: units and windows.</summary>
public abstract class UnitBase : Component
{
    /// <summary>The resource that it is built from.</summary>
    [Own] public string m_resourceName { get; set; } = "";

    public abstract void InitResource(string name, Action<bool>? done);

    /// <summary>Removes the whole object at once.</summary>
    public new virtual void Destroy()
    {
        if (IsAlive)
            Owner.DestroyNow();
    }

    public virtual void Free() { }
}

/// <summary>Makes units on objects of their own.</summary>
public static class GameUnitCreater
{
    public static T CreateGameUnit<T>() where T : UnitBase, new() => new SceneObject(typeof(T).FullName!).Add<T>();

    /// <summary>A window that a script runs, if there is a template of that name.</summary>
    public static Func<string, UnitBase?> CreateScriptWindow { get; set; } = static _ => null;

    /// <summary>Names come from tables, buttons and scripts, so only units and script windows can be made by
    /// them; any other name gives none.</summary>
    public static UnitBase? CreateGameUnit(string className) =>
        ClassOf(className) ? (UnitBase?)new SceneObject(className).Add(className) : CreateScriptWindow(className);

    static bool ClassOf(string name) =>
        typeof(GameUnitCreater).Assembly.GetType($"{nameof(Willowgate)}.{name}") is { IsAbstract: false } type
            && type.IsSubclassOf(typeof(UnitBase));
}
