using System.Numerics;

namespace Engine;

/// The joints of a model: who hangs on whom, and how they stand at rest.
sealed class Rig(string[] names, int[] parents, Vector3[] places, Quaternion[] turns, Matrix4x4[] toJoint)
{
    readonly Dictionary<Motion, int[]> _maps = [];

    public int Count => names.Length;

    /// Joints stand after those that they hang on; -1 = on none.
    public int[] Parents => parents;
    public Vector3[] Places => places;
    public Quaternion[] Turns => turns;

    /// From the mesh at rest into the joint's own space.
    public Matrix4x4[] ToJoint => toJoint;

    public int Find(string name) => Array.IndexOf(names, name);

    /// For each joint the one of that name in a clip, or -1. Worked out once.
    public int[] Map(Motion clip)
    {
        if (_maps.TryGetValue(clip, out int[]? map))
            return map;
        return _maps[clip] = Array.ConvertAll(names, clip.Rig.Find);
    }
}
