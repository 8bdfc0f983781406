using System.Collections.Concurrent;

namespace Willowgate;

/// <summary>Values kept with an object.</summary>
[Scripted]
public sealed class DataHelper : Component
{
    [Own] public object? BindData { get; set; }
    public int ID { get; set; }
    [Own] public Dictionary<string, object?> Storage { get; } = [];

    public static void Set(SceneObject go, string key, object? obj) => go.GetOrAdd<DataHelper>().Set(key, obj);
    public static T? Get<T>(SceneObject go, string key) => go.GetOrAdd<DataHelper>().Get<T>(key);
    public static object? Get(SceneObject go, string key) => Get<object>(go, key);

    public void Set(string key, object? obj) => Storage[key] = obj;

    /// <summary>A value of another type throws.</summary>
    public T? Get<T>(string key) => Storage.GetValueOrDefault(key) is { } value ? (T)value : default;

    /// <summary>For scripts, which see no generic methods.</summary>
    public object? Get(string key) => Get<object>(key);
}

/// <summary>Gives an object one box, solid or a trigger; the last call wins.</summary>
[Scripted]
public sealed class PhysicHelper : Component
{
    const float TriggerSize = 3;

    public static void SetCollider(SceneObject go, bool enable) => go.GetOrAdd<PhysicHelper>().SetCollider(enable);
    public static void SetTrigger(SceneObject go, bool enable) => go.GetOrAdd<PhysicHelper>().SetTrigger(enable);

    public void SetCollider(bool enable) => SetBox(enable, isTrigger: false, Vector3.One, Vector3.UnitY);
    public void SetTrigger(bool enable) => SetBox(enable, isTrigger: true, new(TriggerSize), Vector3.Zero);
    public void InitMonsterTrigger() => SetCollider(true);
    public void SetMonsterTrigger(bool enable) => Owner.GetOrAdd<Box>().IsTrigger = enable;

    void SetBox(bool enable, bool isTrigger, Vector3 size, Vector3 centre)
    {
        if (!enable)
        {
            Owner.Get<Box>()?.DestroyNow();
            return;
        }
        var box = Owner.GetOrAdd<Box>();
        box.IsTrigger = isTrigger;
        box.Size = size;
        box.Centre = centre;
    }
}

/// <summary>Events and actions from any thread, run on the main thread at the rate of one a frame.</summary>
[Scripted]
public sealed class EventPumpHelper : Component
{
    readonly ConcurrentDictionary<string, Action<object?>> _listeners = [];
    readonly ConcurrentQueue<Action> _waiting = [];

    public static void AddEventListen<T>(SceneObject go, string type, Action<T> callback) =>
        go.GetOrAdd<EventPumpHelper>().AddEventListen(type, callback);
    public static void AddEventListen(SceneObject go, string type, Action<object?> callback) => AddEventListen<object?>(go, type, callback);
    public static void DispatchEvent(SceneObject go, string type, object? value) =>
        go.GetOrAdd<EventPumpHelper>().DispatchEvent(type, value);
    public static void Run(SceneObject go, Action action) => go.GetOrAdd<EventPumpHelper>().Run(action);
    public static void RunCallback(SceneObject go, Action? callback) => go.GetOrAdd<EventPumpHelper>().RunCallback(callback);

    /// <summary>Replaces the listener that the event had.</summary>
    public void AddEventListen<T>(string type, Action<T> callback) => _listeners[type] = value =>
    {
        if (value is T or null && default(T) is null)
            callback((T)value!);
        else if (value is T typed)
            callback(typed);
    };

    /// <summary>For scripts, which see no generic methods.</summary>
    public void AddEventListen(string type, Action<object?> callback) => AddEventListen<object?>(type, callback);

    public void DispatchEvent(string type, object? value)
    {
        if (_listeners.TryGetValue(type, out var listener))
            Run(() => listener(value));
    }

    public void Run(Action action) => _waiting.Enqueue(action);
    public void RunCallback(Action? callback) => callback?.Invoke();

    protected override void OnFrame()
    {
        if (_waiting.TryDequeue(out var action))
            action();
    }
}

/// <summary>Keeps a component enabled for a few frames, then removes itself and, with `destroy`, that component too.</summary>
[Scripted]
public sealed class ActiveControl : Component
{
    public Component? m_component;
    public bool destroy;
    public int m_n = 3;

    int _frames;

    protected override void OnFrame()
    {
        if (++_frames < m_n)
        {
            m_component.Live()?.Enabled = true;
            return;
        }
        if (destroy)
            m_component.Live()?.Destroy();
        Destroy();
    }
}

/// <summary>A base for components that find their widgets by path.</summary>
public class WGUI_Base : Component
{
    public T? FindWidget<T>(string path) where T : Component
    {
        var widget = Owner.Child(path)?.Get<T>();
        if (widget is null)
            Log.Error($"[WGUI] {path}is not {typeof(T).FullName}");
        return widget;
    }
}

[Scripted]
public static class GameUtil
{
    /// <summary>A copy with the template's local pose and the parent's layer.</summary>
    public static SceneObject? AddChild(SceneObject? parent, SceneObject? template)
    {
        var copy = template.Live()?.Clone(parent.Live());
        if (parent.Live() is not null)
            copy?.SetLayer(parent!.Layer, whole: false);
        return copy;
    }
}
