using System.Numerics;

namespace Engine;

/// <summary>A model file: meshes, the joints that move them, animation clips. Any of the three may be missing.</summary>
public sealed class Model : Asset
{
    const int MaxVertices = 20000, MaxJoints = 60, MaxClips = 40;

    readonly Dictionary<string, Mesh> _meshes = [];
    readonly Dictionary<string, Motion> _clips = [];

    /// <summary>The first, or only, mesh.</summary>
    public Mesh? Mesh { get; private init; }

    public Mesh? Find(string mesh) => _meshes.GetValueOrDefault(mesh);

    internal Rig? Rig { get; private init; }
    internal Motion? Clip(string name) => _clips.GetValueOrDefault(name);

    /// <summary>Any thread may call.</summary>
    internal static Model Read(byte[] bytes)
    {
        var file = new GlbFile(bytes);
        var nodes = file.List("nodes");
        var skin = file.List("skins").FirstOrDefault();
        // A file with only clips has no skin: there every node is a joint.
        int[] joints = skin.ValueKind == System.Text.Json.JsonValueKind.Object
            ? [.. skin.GetProperty("joints").EnumerateArray().Select(joint => joint.GetInt32())]
            : file.List("animations").Length > 0 ? [.. Enumerable.Range(0, nodes.Length)] : [];
        Refuse(joints.Length, MaxJoints, "joints");
        var rig = joints.Length == 0 ? null : RigReader.Read(file, nodes, joints, skin);

        var meshes = new List<Mesh>();
        foreach (var mesh in file.List("meshes"))
            meshes.Add(MeshReader.Read(file, mesh));
        Refuse(meshes.Sum(mesh => mesh.VertexCount), MaxVertices, "vertices");
        var model = new Model { Mesh = meshes.FirstOrDefault(), Rig = rig };
        foreach (var mesh in meshes)
            model._meshes.TryAdd(mesh.Name, mesh);
        if (model.Mesh is { } first)
        {
            (first.Crowd, first.Portrait) = (Other("crowd"), Other("portrait"));
            Mesh? Other(string name) =>
                model.Find(name) is { } other && other != first && other.Parts.Length == first.Parts.Length ? other : null;
        }

        var clips = file.List("animations");
        Refuse(clips.Length, MaxClips, "clips");
        foreach (var clip in clips)
            model._clips[clip.GetProperty("name").GetString()!] = RigReader.ReadClip(file, clip, rig!, joints);
        return model;
    }

    static void Refuse(int count, int most, string what)
    {
        if (count > most)
            throw new InvalidDataException($"{count} {what}, {most} at most");
    }
}
