using System.Numerics;

namespace Engine;

/// <summary>The joint hierarchy of a model and its rest pose.</summary>
sealed class Rig(string[] names, int[] parents, Vector3[] places, Quaternion[] turns, Matrix4x4[] toJoint)
{
    readonly Dictionary<Rig, int[]> _maps = [];

    public int Count => names.Length;

    /// <summary>Parents come before their children; -1 = a root.</summary>
    public int[] Parents => parents;
    public Vector3[] Places => places;
    public Quaternion[] Turns => turns;

    /// <summary>Inverse bind matrices.</summary>
    public Matrix4x4[] ToJoint => toJoint;

    public int Find(string name) => Array.IndexOf(names, name);

    /// <summary>For each joint the one of that name in another rig, or -1. All clips of a file share its rig, so that playing
    /// another one of them allocates nothing.</summary>
    public int[] Map(Rig other)
    {
        if (_maps.TryGetValue(other, out int[]? map))
            return map;
        return _maps[other] = Array.ConvertAll(names, other.Find);
    }
}
