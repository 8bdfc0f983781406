using System.Numerics;

namespace Engine;

/// The joint hierarchy of a model and its rest pose.
sealed class Rig(string[] names, int[] parents, Vector3[] places, Quaternion[] turns, Matrix4x4[] toJoint)
{
    readonly Dictionary<Motion, int[]> _maps = [];

    public int Count => names.Length;

    /// Parents come before their children; -1 = a root.
    public int[] Parents => parents;
    public Vector3[] Places => places;
    public Quaternion[] Turns => turns;

    /// Inverse bind matrices.
    public Matrix4x4[] ToJoint => toJoint;

    public int Find(string name) => Array.IndexOf(names, name);

    /// For each joint the one of that name in a clip, or -1. Cached.
    public int[] Map(Motion clip)
    {
        if (_maps.TryGetValue(clip, out int[]? map))
            return map;
        return _maps[clip] = Array.ConvertAll(names, clip.Rig.Find);
    }
}
