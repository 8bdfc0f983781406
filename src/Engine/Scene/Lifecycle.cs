namespace Engine;

/// <summary>Creates, enables, ticks and destroys objects and components in the order that `Component` describes.</summary>
static class Lifecycle
{
    static readonly TickList s_step = new(0, Callback.Step), s_frame = new(1, Callback.Frame), s_late = new(2, Callback.Late),
        s_move = new(3, Callback.Move), s_redraw = new(4, Callback.Redraw);
    static readonly List<Component> s_starting = [];
    static readonly List<Handle> s_dying = [];
    static readonly Stack<List<Component>> s_spare = new();

    /// <summary>Applies a changed flag or parent to a tree: first every `OnCreated` that is due, then
    /// every `OnEnabled` or `OnDisabled`.</summary>
    public static void Settle(SceneObject root)
    {
        bool active = root.IsDueActive;
        if (active == root.ActiveInScene)
            return;
        var touched = s_spare.TryPop(out var spare) ? spare : [];
        Mark(root, active, touched);
        if (active)
            foreach (var component in touched)
                Create(component);
        foreach (var component in touched)
        {
            if (!active)
                component.StopRoutines();
            Settle(component);
        }
        touched.Clear();
        s_spare.Push(touched);
    }

    /// <summary>Runs the callbacks that a component's changed flags require.</summary>
    public static void Settle(Component component)
    {
        if (component.Owner.ActiveInScene)
            Create(component);
        else if (!component.Running)
            return;
        bool run = component.Enabled && component.IsAlive && component.Owner.ActiveInScene;
        if (run == component.Running)
            return;
        component.Running = run;
        if (run)
        {
            AddToTickLists(component);
            component.Call(Callback.Enabled);
        }
        else
            Disable(component);
    }

    /// <summary>Moves the children of an off-scene (shelved) holder into the scene as one tree: all
    /// are created before any is enabled.</summary>
    public static void Release(SceneObject holder)
    {
        var touched = new List<Component>();
        while (holder.ChildCount > 0)
        {
            var root = holder.Child(0);
            root.Surface();
            if (root.IsDueActive)
                Mark(root, true, touched);
        }
        foreach (var component in touched)
            Create(component);
        foreach (var component in touched)
            Settle(component);
    }

    static void Mark(SceneObject at, bool active, List<Component> touched)
    {
        at.SetActiveInScene(active);
        touched.AddRange(at.Components);
        foreach (var child in at.Children)
            if (child.IsDueActive != child.ActiveInScene)
                Mark(child, active, touched);
    }

    static void Create(Component component)
    {
        if (component.Created || !component.IsAlive || !component.Owner.ActiveInScene)
            return;
        component.Created = true;
        component.Call(Callback.Created);
    }

    static void AddToTickLists(Component component)
    {
        var wanted = component.Kind.Callbacks;
        if (!component.Started)
        {
            if ((wanted & Callbacks.Start) == 0)
                component.Started = true;
            else if (!component.AwaitsStart)
            {
                component.AwaitsStart = true;
                s_starting.Add(component);
            }
        }
        if ((wanted & Callbacks.Step) != 0)
            s_step.Add(component);
        if ((wanted & Callbacks.Frame) != 0)
            s_frame.Add(component);
        if ((wanted & Callbacks.Late) != 0)
            s_late.Add(component);
        if ((wanted & Callbacks.Move) != 0)
            s_move.Add(component);
        if (component.IsRedrawDue)
            s_redraw.Add(component);
    }

    public static void QueueRedraw(Component component)
    {
        if (component.Running && component.IsAlive)
            s_redraw.Add(component);
    }

    public static void UnqueueRedraw(Component component) => s_redraw.Remove(component);

    static void Disable(Component component)
    {
        s_step.Remove(component);
        s_frame.Remove(component);
        s_late.Remove(component);
        s_move.Remove(component);
        s_redraw.Remove(component);
        component.Call(Callback.Disabled);
        component.StopListening(isDestroyed: false);
    }

    public static void RunSteps() => Run(s_step);
    public static void RunFrames() => Run(s_frame);
    public static void RunMoves() => s_move.Run();

    public static void RunLates()
    {
        Run(s_redraw);
        Run(s_late);
    }

    static void Run(TickList list)
    {
        // A starting component may create others: they start in the same pass.
        for (int i = 0; i < s_starting.Count; i++)
        {
            var component = s_starting[i];
            component.AwaitsStart = false;
            if (!component.Running || component.Started || !component.IsAlive)
                continue;
            component.Started = true;
            component.Call(Callback.Start);
        }
        s_starting.Clear();
        list.Run();
    }

    /// <summary>Calls all living components, in tree order.</summary>
    public static void Broadcast(Callback callback, bool value = false)
    {
        var all = new List<Component>();
        foreach (var root in SceneObject.Roots.ToArray())
            root.AllBelow(all);
        foreach (var component in all)
            if (component.Created && component.IsAlive)
                component.Call(callback, value);
    }

    // Destruction

    public static void Destroy(SceneObject root, float after)
    {
        if (!root.IsAlive)
            return;
        MainThread.Check();
        if (after > 0)
        {
            DelayedCalls.Begin(null, after, 0, () => Destroy(root, 0), real: false);
            return;
        }
        MarkDestroyed(root);
        s_dying.Add(root);
    }

    public static void Destroy(Component component)
    {
        if (!component.IsAlive)
            return;
        MainThread.Check();
        component.IsAlive = false;
        Silence(component);
        s_dying.Add(component);
    }

    public static void DestroyNow(SceneObject root)
    {
        MainThread.Check();
        if (root.IsAlive)
            MarkDestroyed(root);
        End(root);
    }

    public static void DestroyNow(Component component)
    {
        MainThread.Check();
        component.IsAlive = false;
        Silence(component);
        End(component);
    }

    /// <summary>The end of the frame: destroyed objects get `OnDestroyed` and leave the tree.</summary>
    public static void RemoveDestroyed()
    {
        for (int i = 0; i < s_dying.Count; i++)
            if (s_dying[i] is SceneObject root)
                End(root);
            else
                End((Component)s_dying[i]);
        s_dying.Clear();
    }

    static void MarkDestroyed(SceneObject at)
    {
        at.IsAlive = false;
        foreach (var component in at.Components)
        {
            component.IsAlive = false;
            Silence(component);
        }
        foreach (var child in at.Children)
            MarkDestroyed(child);
    }

    static void Silence(Component component)
    {
        s_step.Remove(component);
        s_frame.Remove(component);
        s_late.Remove(component);
        s_move.Remove(component);
        s_redraw.Remove(component);
        component.RoutineRound++;
        component.CallRound++;
        component.StopListening(isDestroyed: true);
        component.OnMarkedDestroyed();
    }

    static void End(SceneObject root)
    {
        var components = s_spare.TryPop(out var spare) ? spare : [];
        Collect(root, components);
        foreach (var component in components)
            if (component.Running)
            {
                component.Running = false;
                Disable(component);
            }
        foreach (var component in components)
            NotifyDestroyed(component);
        components.Clear();
        s_spare.Push(components);
        root.Leave();
    }

    static void End(Component component)
    {
        if (component.Running)
        {
            component.Running = false;
            Disable(component);
        }
        NotifyDestroyed(component);
        component.Owner.Detach(component);
    }

    static void NotifyDestroyed(Component component)
    {
        component.StopListening(isDestroyed: true);
        if (!component.Created)
            return;
        component.Created = false;
        component.Call(Callback.Destroyed);
    }

    static void Collect(SceneObject at, List<Component> into)
    {
        into.AddRange(at.Components);
        foreach (var child in at.Children)
            Collect(child, into);
    }

    /// <summary>Destroys all that is left, for a fresh start.</summary>
    public static void Reset()
    {
        foreach (var root in SceneObject.Roots.ToArray())
            DestroyNow(root);
        RemoveDestroyed();
        SceneObject.Roots.Clear();
        s_starting.Clear();
        s_step.Clear();
        s_frame.Clear();
        s_late.Clear();
        s_move.Clear();
        s_redraw.Clear();
    }
}
