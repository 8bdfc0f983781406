namespace Engine;

/// <summary>Notified when a collider enters or leaves the trigger of its object.</summary>
public interface ITrigger
{
    void OnTrigger(Collider other, bool inside);
}

/// <summary>Detects after each fixed step which colliders have entered or left a trigger.</summary>
static class Triggers
{
    static readonly List<Watched> s_watched = [];

    sealed class Watched(Collider collider)
    {
        public readonly Collider Collider = collider;
        public readonly List<Collider> Inside = [];
    }

    public static void Watch(Collider collider)
    {
        if (!s_watched.Exists(known => known.Collider == collider))
            s_watched.Add(new(collider));
    }

    public static void Run()
    {
        for (int i = 0; i < s_watched.Count; i++)
        {
            var watched = s_watched[i];
            Leave(watched);
            if (watched.Collider is not { IsAlive: true, Slot: > 0, IsTrigger: true })
                s_watched.RemoveAt(i--);
            else if (watched.Collider.Owner.Get<ITrigger>() is not null)
                Enter(watched);
        }
    }

    static void Leave(Watched watched)
    {
        for (int i = watched.Inside.Count - 1; i >= 0; i--)
        {
            var other = watched.Inside[i];
            if (Touch(watched.Collider, other))
                continue;
            watched.Inside.RemoveAt(i);
            Notify(watched.Collider, other, inside: false);
        }
    }

    static void Enter(Watched watched)
    {
        // A handler may remove others; those are checked in the next step.
        for (int i = 0; i < Colliders.All.Length; i++)
        {
            var other = Colliders.All[i];
            if (other.Owner == watched.Collider.Owner || !Touch(watched.Collider, other) || watched.Inside.Contains(other))
                continue;
            watched.Inside.Add(other);
            Notify(watched.Collider, other, inside: true);
        }
    }

    /// <summary>Tests their bounding boxes for overlap.</summary>
    static bool Touch(Collider a, Collider b)
    {
        if (a.Slot == 0 || b.Slot == 0 || !a.IsAlive || !b.IsAlive)
            return false;
        var (one, other) = (a.World, b.World);
        return one.Min.X <= other.Max.X && one.Max.X >= other.Min.X && one.Min.Y <= other.Max.Y && one.Max.Y >= other.Min.Y
            && one.Min.Z <= other.Max.Z && one.Max.Z >= other.Min.Z;
    }

    static void Notify(Collider trigger, Collider other, bool inside)
    {
        foreach (var component in trigger.Owner.Components.ToArray())
        {
            if (component is not ITrigger listener || !component.IsAlive)
                continue;
            try
            {
                listener.OnTrigger(other, inside);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    public static void Reset() => s_watched.Clear();
}
