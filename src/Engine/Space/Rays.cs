using System.Numerics;

namespace Engine;

/// <summary>What a ray hit.</summary>
public readonly record struct Hit(SceneObject Object, Collider Collider, Vector3 Point, float Distance);

/// <summary>Ray casts.</summary>
public static class Rays
{
    /// <summary>The nearest shape on the layers of the mask. Triggers count like the rest.</summary>
    public static bool First(Ray ray, float length, int mask, out Hit hit)
    {
        hit = default;
        foreach (var collider in Colliders.All)
            if (Intersects(collider, ray, length, mask, out var found) && (hit.Object is null || found.Distance < hit.Distance))
                hit = found;
        return hit.Object is not null;
    }

    /// <summary>All hits, near to far; replaces the list's contents.</summary>
    public static void All(Ray ray, float length, int mask, List<Hit> into)
    {
        into.Clear();
        foreach (var collider in Colliders.All)
            if (Intersects(collider, ray, length, mask, out var found))
            {
                int place = into.Count;
                while (place > 0 && into[place - 1].Distance > found.Distance)
                    place--;
                into.Insert(place, found);
            }
    }

    /// <summary>Where a ray meets the ground, without any collider.</summary>
    public static bool Ground(Ray ray, out Vector3 point)
    {
        float distance = ray.Direction.Y == 0 ? -1 : -ray.Origin.Y / ray.Direction.Y;
        point = ray.At(distance) with { Y = 0 };
        return distance >= 0;
    }

    static bool Intersects(Collider collider, in Ray ray, float length, int mask, out Hit hit)
    {
        hit = default;
        var owner = collider.Owner;
        if ((mask >> owner.Layer & 1) == 0 || !collider.IsAlive || !Matrix4x4.Invert(owner.Matrix, out var back))
            return false;
        // The direction is not renormalised, so that hit distances stay in world units.
        if (!collider.Intersects(Vector3.Transform(ray.Origin, back), Vector3.TransformNormal(ray.Direction, back), out float distance)
            || distance > length)
            return false;
        hit = new(owner, collider, ray.At(distance), distance);
        return true;
    }
}
