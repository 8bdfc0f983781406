namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>How the joints of a skeleton are turned and moved at one moment. Angles are degrees: about x, y, z.</summary>
sealed class Pose(Skeleton skeleton)
{
    readonly Vector3[] _turns = new Vector3[skeleton.Count], _moves = new Vector3[skeleton.Count];
    readonly Quaternion?[] _held = new Quaternion?[skeleton.Count];

    /// <summary>Adds a rotation to a joint. The face leans forward with +x, an arm or leg that hangs down swings back.</summary>
    public void Turn(string joint, float x, float y = 0, float z = 0) => _turns[skeleton[joint]] += new Vector3(x, y, z);

    /// <summary>Turns a pair of joints alike; the angles are those of the left one.</summary>
    public void Both(string joint, float x, float y = 0, float z = 0)
    {
        Turn(joint + "L", x, y, z);
        Turn(joint + "R", x, -y, -z);
    }

    public void Move(string joint, float x, float y, float z) => _moves[skeleton[joint]] += new Vector3(x, y, z);

    /// <summary>Keeps a joint's direction in the world, whatever its parents do.</summary>
    public void Hold(string joint, float x, float y = 0, float z = 0) => _held[skeleton[joint]] = Turned(new(x, y, z));

    /// <summary>Rotation and position of each joint relative to its parent, as the model file stores them.</summary>
    public (Quaternion Turn, Vector3 Place)[] Locals()
    {
        var locals = new (Quaternion, Vector3)[skeleton.Count];
        var worlds = new Quaternion[skeleton.Count];
        for (int i = 0; i < skeleton.Count; i++)
        {
            var above = i == 0 ? Quaternion.Identity : worlds[skeleton.Parent(i)];
            var turn = _held[i] is { } held ? Quaternion.Concatenate(held, Quaternion.Inverse(above)) : Turned(_turns[i]);
            worlds[i] = Quaternion.Concatenate(turn, above);
            locals[i] = (turn, skeleton.At(i) + _moves[i]);
        }
        return locals;
    }

    /// <summary>The skinning matrix of each joint: from rest pose to this pose.</summary>
    public Matrix4x4[] Skin()
    {
        var worlds = Worlds();
        for (int i = 0; i < worlds.Length; i++)
            worlds[i] = Matrix4x4.CreateTranslation(-skeleton.Rest(i)) * worlds[i];
        return worlds;
    }

    public Matrix4x4[] Worlds()
    {
        var worlds = new Matrix4x4[skeleton.Count];
        var locals = Locals();
        for (int i = 0; i < worlds.Length; i++)
        {
            var local = Matrix4x4.CreateFromQuaternion(locals[i].Turn) * Matrix4x4.CreateTranslation(locals[i].Place);
            worlds[i] = i == 0 ? local : local * worlds[skeleton.Parent(i)];
        }
        return worlds;
    }

    static Quaternion Turned(Vector3 degrees)
    {
        var angles = degrees * (MathF.PI / 180);
        var turn = Matrix4x4.CreateRotationZ(angles.Z) * Matrix4x4.CreateRotationY(angles.Y) * Matrix4x4.CreateRotationX(angles.X);
        return Quaternion.CreateFromRotationMatrix(turn);
    }
}
