using System.Numerics;

namespace Engine;

/// <summary>A shape that rays and the pointer hit. It follows the pose of its object.</summary>
public abstract class Collider : Component
{
    bool _isTrigger;

    /// <summary>Reports colliders that enter and leave it.</summary>
    public bool IsTrigger
    {
        get => _isTrigger;
        set
        {
            _isTrigger = value;
            if (value && Slot > 0)
                Triggers.Watch(this);
        }
    }

    /// <summary>Its index in the list of all colliders, plus one; 0 = not in it.</summary>
    internal int Slot;

    protected override void OnEnabled() => Colliders.Add(this);
    protected override void OnDisabled() => Colliders.Remove(this);

    /// <summary>In its object's own space.</summary>
    internal abstract Bounds Local { get; }

    internal Bounds World => Local.Moved(Owner.Matrix);

    /// <summary>The distance to the first hit along a ray given in its object's space.</summary>
    internal abstract bool Intersects(Vector3 origin, Vector3 way, out float distance);
}
