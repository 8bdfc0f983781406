using System.Numerics;

namespace Engine;

/// <summary>A joint's rotation and its offset from the rest pose.</summary>
record struct JointPose(Quaternion Turn, Vector3 Away);

/// <summary>A baked animation clip: the poses of all joints, evenly spaced in time.</summary>
sealed class Motion(string name, Rig rig, float length, int frames, JointPose[] poses)
{
    /// <summary>Poses per second, as the content builder bakes them.</summary>
    public const float Rate = 30;

    public string Name => name;
    public Rig Rig => rig;

    /// <summary>Seconds.</summary>
    public float Length => length;

    /// <summary>The two baked poses around a time, and the interpolation factor between them.</summary>
    public MotionMoment At(float seconds)
    {
        float place = Math.Clamp(seconds / Math.Max(length, 1e-6f), 0, 1) * (frames - 1);
        int first = Math.Min((int)place, frames - 1), second = Math.Min(first + 1, frames - 1);
        return new(poses.AsSpan(first * rig.Count, rig.Count), poses.AsSpan(second * rig.Count, rig.Count), place - first);
    }
}

readonly ref struct MotionMoment(ReadOnlySpan<JointPose> first, ReadOnlySpan<JointPose> second, float between)
{
    readonly ReadOnlySpan<JointPose> _first = first, _second = second;

    public JointPose Joint(int index)
    {
        ref readonly var a = ref _first[index];
        ref readonly var b = ref _second[index];
        return new(Quaternion.Lerp(a.Turn, b.Turn, between), Vector3.Lerp(a.Away, b.Away, between));
    }
}
