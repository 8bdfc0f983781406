using System.Runtime.InteropServices;

namespace Engine;

/// <summary>All colliders of the world; `Pointer` handles those of the interface.</summary>
static class Colliders
{
    static readonly List<Collider> s_all = [];

    public static ReadOnlySpan<Collider> All => CollectionsMarshal.AsSpan(s_all);

    public static void Add(Collider collider)
    {
        if (collider.Owner.Above<UiRoot>() is not null)
            return;
        s_all.Add(collider);
        collider.Slot = s_all.Count;
        if (collider.IsTrigger)
            Triggers.Watch(collider);
    }

    public static void Remove(Collider collider)
    {
        if (collider.Slot == 0)
            return;
        var last = s_all[^1];
        s_all[collider.Slot - 1] = last;
        last.Slot = collider.Slot;
        s_all.RemoveAt(s_all.Count - 1);
        collider.Slot = 0;
    }
}
