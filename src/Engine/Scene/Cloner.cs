namespace Engine;

/// <summary>Copies trees: first all objects and components, then their members, so that references find their copies.</summary>
static class Cloner
{
    static readonly Stack<List<Handle>> s_spare = new();

    public static SceneObject Clone(SceneObject original, SceneObject? parent, string name)
    {
        MainThread.Check();
        var copied = s_spare.TryPop(out var spare) ? spare : [];
        var copy = new SceneObject(name, parent, shelved: false);
        // No callback runs before the copy is complete.
        copy.SetActiveInScene(false);
        CopyObject(original, copy, copied);
        foreach (var handle in copied)
            if (handle is Component component)
                foreach (var member in component.Kind.Members)
                    member.Copy(component, component.CloneCopy!);
        foreach (var handle in copied)
            handle.CloneCopy = null;
        copied.Clear();
        s_spare.Push(copied);
        Lifecycle.Settle(copy);
        return copy;
    }

    static void CopyObject(SceneObject from, SceneObject to, List<Handle> copied)
    {
        from.CloneCopy = to;
        copied.Add(from);
        to.CopyFlags(from);
        foreach (var component in from.Components)
        {
            if (!component.IsAlive)
                continue;
            component.CloneCopy = to.Attach((Component)Activator.CreateInstance(component.GetType(), nonPublic: true)!);
            copied.Add(component);
        }
        foreach (var child in from.Children)
            if (child.IsAlive)
                CopyObject(child, new SceneObject(child.Name, to), copied);
    }
}
