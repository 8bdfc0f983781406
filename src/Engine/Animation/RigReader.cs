using System.Numerics;
using System.Text.Json;

namespace Engine;

/// <summary>Reads the joints of a model file and their animation clips.</summary>
static class RigReader
{
    public static Rig Read(GlbFile file, JsonElement[] nodes, int[] joints, JsonElement skin)
    {
        string[] names = new string[joints.Length];
        int[] parents = new int[joints.Length];
        var places = new Vector3[joints.Length];
        var turns = new Quaternion[joints.Length];
        Array.Fill(parents, -1);
        for (int i = 0; i < joints.Length; i++)
        {
            var node = nodes[joints[i]];
            names[i] = node.TryGetProperty("name", out var name) ? name.GetString()! : "";
            places[i] = GlbFile.Floats(node, "translation") is { } t ? GlbFile.Mirror(new Vector3(t)) : default;
            turns[i] = GlbFile.Floats(node, "rotation") is { } r
                ? GlbFile.Mirror(new Quaternion(r[0], r[1], r[2], r[3]))
                : Quaternion.Identity;
            if (node.TryGetProperty("children", out var children))
                foreach (var child in children.EnumerateArray())
                    if (Array.IndexOf(joints, child.GetInt32()) is var index and >= 0)
                        parents[index] = i;
        }
        for (int i = 0; i < parents.Length; i++)
            if (parents[i] >= i)
                throw new InvalidDataException($"joint {names[i]} stands before the one that it hangs on");
        return new(names, parents, places, turns, ToJoint(file, skin, joints.Length));
    }

    static Matrix4x4[] ToJoint(GlbFile file, JsonElement skin, int count)
    {
        if (skin.ValueKind != JsonValueKind.Object || !skin.TryGetProperty("inverseBindMatrices", out var accessor))
            return [.. Enumerable.Repeat(Matrix4x4.Identity, count)];
        // Column-major for column vectors, which equals row-major for our row vectors.
        var mirror = Matrix4x4.CreateScale(-1, 1, 1);
        return Array.ConvertAll(file.Vectors<Matrix4x4>(accessor.GetInt32()), matrix => mirror * matrix * mirror);
    }

    public static Motion ReadClip(GlbFile file, JsonElement animation, Rig rig, int[] joints)
    {
        var samplers = animation.GetProperty("samplers");
        var tracks = new List<(int Joint, bool Turns, bool Steps, float[] Times, Vector4[] Values)>();
        float length = 0;
        foreach (var channel in animation.GetProperty("channels").EnumerateArray())
        {
            var target = channel.GetProperty("target");
            int joint = Array.IndexOf(joints, target.GetProperty("node").GetInt32());
            string? path = target.GetProperty("path").GetString();
            if (joint < 0 || path is not ("rotation" or "translation"))
                continue;
            var sampler = samplers[channel.GetProperty("sampler").GetInt32()];
            float[] times = file.Floats(sampler.GetProperty("input").GetInt32());
            int output = sampler.GetProperty("output").GetInt32();
            bool steps = sampler.TryGetProperty("interpolation", out var how) && how.GetString() == "STEP";
            tracks.Add((joint, path == "rotation", steps, times, path == "rotation"
                ? file.Vectors<Vector4>(output)
                : Array.ConvertAll(file.Vectors<Vector3>(output), static v => new Vector4(v, 0))));
            length = Math.Max(length, times[^1]);
        }
        int frames = (int)MathF.Round(length * Motion.Rate) + 1;
        var poses = new JointPose[frames * rig.Count];
        for (int i = 0; i < poses.Length; i++)
            poses[i].Turn = rig.Turns[i % rig.Count];
        foreach (var track in tracks)
            for (int i = 0, near = 0; i < frames; i++)
            {
                float time = frames == 1 ? 0 : length * i / (frames - 1);
                while (near + 2 < track.Times.Length && track.Times[near + 1] <= time)
                    near++;
                ref var pose = ref poses[i * rig.Count + track.Joint];
                var value = Between(track.Times, track.Values, near, time, track.Turns, track.Steps);
                if (track.Turns)
                    pose.Turn = GlbFile.Mirror(new Quaternion(value.X, value.Y, value.Z, value.W));
                else
                    pose.Away = GlbFile.Mirror(new Vector3(value.X, value.Y, value.Z)) - rig.Places[track.Joint];
            }
        return new(animation.GetProperty("name").GetString()!, rig, length, frames, poses);
    }

    static Vector4 Between(float[] times, Vector4[] values, int near, float time, bool turns, bool steps)
    {
        int next = Math.Min(near + 1, times.Length - 1);
        float span = times[next] - times[near], part = span <= 0 ? 0 : Math.Clamp((time - times[near]) / span, 0, 1);
        if (steps)
            return values[part >= 1 ? next : near];
        if (turns && Vector4.Dot(values[near], values[next]) < 0)
            return Vector4.Normalize(Vector4.Lerp(values[near], -values[next], part));
        return turns ? Vector4.Normalize(Vector4.Lerp(values[near], values[next], part)) : Vector4.Lerp(values[near], values[next], part);
    }
}
