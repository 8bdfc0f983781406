namespace Willowgate;

/// <summary>`Reset` is an editor event and is never raised.</summary>
public enum HookType { Started, Reset, Disabled, Enabled, Destroyed }

public enum HookCollisionType { CollisionBegin, CollisionEnd, CollisionStay, TriggerBegin, TriggerEnd, TriggerStay }

/// <summary>Calls back when its object starts, is shown, hidden or destroyed, and when another collider touches it.</summary>
[Scripted]
public sealed class HookHelper : Component
{
    readonly List<(HookType Type, Action Call)> _hooks = [];
    readonly List<ContactHook> _contactHooks = [];
    long _lastId;
    ContactWatch? _watch;

    public static void AddHook(SceneObject? go, HookType type, Action? callback) =>
        go.Live()?.GetOrAdd<HookHelper>().AddHook(type, callback);

    public static long AddCollisionHook(SceneObject? go, HookCollisionType type, Action<long, SceneObject>? callback) =>
        go.Live()?.GetOrAdd<HookHelper>().AddCollisionHook(type, callback) ?? -1;

    public static void RemoveCollisionHook(SceneObject? go, HookCollisionType type, long id) =>
        go.Live()?.Get<HookHelper>()?.RemoveCollisionHook(type, id);
    public static void RemoveAllCollisionHook(SceneObject? go, HookCollisionType type) =>
        go.Live()?.Get<HookHelper>()?.RemoveAllCollisionHook(type);

    public void AddHook(HookType type, Action? callback)
    {
        if (callback is not null)
            _hooks.Add((type, callback));
    }

    /// <summary>Returns the hook's id; -1 without a callback.</summary>
    public long AddCollisionHook(HookCollisionType type, Action<long, SceneObject>? callback)
    {
        if (callback is null)
            return -1;
        _watch ??= ContactWatch.On(this);
        _contactHooks.Add(new(++_lastId, type, callback));
        return _lastId;
    }

    /// <summary>A removed hook is gone with the next frame.</summary>
    public void RemoveCollisionHook(HookCollisionType type, long id) => Remove(hook => hook.Type == type && hook.Id == id);
    public void RemoveAllCollisionHook(HookCollisionType type) => Remove(hook => hook.Type == type);

    public void RunHook(HookType type)
    {
        foreach (var hook in _hooks.FindAll(hook => hook.Type == type))
            Guarded(hook.Call);
    }

    public void RunCollisionHook(HookCollisionType type, SceneObject other)
    {
        _contactHooks.RemoveAll(hook => hook.LastFrame < Clock.Frame);
        foreach (var hook in _contactHooks.FindAll(hook => hook.Type == type))
            Guarded(() => hook.Call(hook.Id, other));
    }

    protected override void OnStart() => RunHook(HookType.Started);
    protected override void OnEnabled() => RunHook(HookType.Enabled);
    protected override void OnDisabled() => RunHook(HookType.Disabled);
    protected override void OnDestroyed() => RunHook(HookType.Destroyed);

    static void Guarded(Action hook)
    {
        try
        {
            hook();
        }
        // An exception in one hook must not stop the others.
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }

    void Remove(Predicate<ContactHook> matches) =>
        _contactHooks.FindAll(matches).ForEach(hook => hook.LastFrame = Math.Min(hook.LastFrame, Clock.Frame));

    sealed record ContactHook(long Id, HookCollisionType Type, Action<long, SceneObject> Call)
    {
        public long LastFrame { get; set; } = long.MaxValue;
    }

    /// <summary>A trigger that keeps the size of the object's box. A contact counts as a trigger's when
    /// either object's own collider is one.</summary>
    sealed class ContactWatch : Component, ITrigger
    {
        readonly Dictionary<SceneObject, bool> _isTriggerByObject = [];
        HookHelper _hooks = null!;
        Box _own = null!, _trigger = null!;

        public static ContactWatch On(HookHelper hooks)
        {
            var own = hooks.Owner.GetOrAdd<Box>();
            if (own.Size == Vector3.Zero)
                own.Size = Vector3.One;
            var watch = new SceneObject("contacts", hooks.Owner).Add<ContactWatch>();
            (watch._hooks, watch._own, watch._trigger) = (hooks, own, watch.Owner.Add<Box>());
            watch._trigger.IsTrigger = true;
            watch.TakeSize();
            return watch;
        }

        public void OnTrigger(Collider other, bool inside)
        {
            if (other.Owner == _hooks.Owner || other.Owner.Get<ContactWatch>() is not null)
                return;
            bool isTrigger = other.IsTrigger || _hooks.Owner.Get<Box>()?.IsTrigger == true;
            if (inside && _isTriggerByObject.TryAdd(other.Owner, isTrigger))
                _hooks.RunCollisionHook(isTrigger ? HookCollisionType.TriggerBegin : HookCollisionType.CollisionBegin, other.Owner);
            else if (!inside && _isTriggerByObject.Remove(other.Owner, out isTrigger))
                _hooks.RunCollisionHook(isTrigger ? HookCollisionType.TriggerEnd : HookCollisionType.CollisionEnd, other.Owner);
        }

        /// <summary>A copy of the object has no hooks.</summary>
        protected override void OnStart()
        {
            if (_hooks is null)
                Owner.DestroyNow();
        }

        void TakeSize() => (_trigger.Size, _trigger.Centre) = (_own.Size, _own.Centre);

        protected override void OnStep()
        {
            if (_own.IsAlive)
                TakeSize();
            if (_isTriggerByObject.Count == 0)
                return;
            foreach (var (other, isTrigger) in _isTriggerByObject.ToArray())
                _hooks.RunCollisionHook(isTrigger ? HookCollisionType.TriggerStay : HookCollisionType.CollisionStay, other);
        }
    }
}
