using System.Text.Json.Nodes;

namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Bakes mesh, joints and clips into model files, laid out as content/art/README.md says.</summary>
static class ModelFile
{
    /// <summary>Figures are stored larger than they stand in the world, since the game's tables shrink them again.</summary>
    public const float Size = 1 / .44f;

    const int PosesPerSecond = 30;

    /// <summary>Mesh, joints and clips, whichever are given, in one file. With a skeleton the mesh follows its joints. `crowd` is the same shape with fewer
    /// triangles, for when many are seen, `portrait` with more, for windows.</summary>
    public static byte[] Write(MeshBuilder? mesh, Skeleton? skeleton, IReadOnlyList<Clip> clips, MeshBuilder? crowd = null,
        MeshBuilder? portrait = null)
    {
        var file = new Glb();
        var content = new JsonObject();
        var joints = Enumerable.Range(0, skeleton?.Count ?? 0).ToList();
        var nodes = joints.Select(joint => Node(skeleton!, joint, joints)).ToList();
        if (mesh is not null)
        {
            var meshes = new List<JsonObject> { Mesh(file, "body", mesh, skeleton is not null) };
            if (crowd is not null)
                meshes.Add(Mesh(file, "crowd", crowd, skeleton is not null));
            if (portrait is not null)
                meshes.Add(Mesh(file, "portrait", portrait, skeleton is not null));
            content["meshes"] = Glb.List(meshes);
            nodes.Add(new() { ["name"] = "body", ["mesh"] = 0 });
        }
        if (mesh is not null && skeleton is not null)
        {
            int bind = file.Add(joints.ConvertAll(joint => Matrix4x4.CreateTranslation(-skeleton.Rest(joint) * Size)));
            content["skins"] = Glb.List([new JsonObject { ["inverseBindMatrices"] = bind, ["skeleton"] = 0, ["joints"] = Glb.List(joints) }]);
            nodes[^1]["skin"] = 0;
        }
        if (skeleton is not null && clips.Count > 0)
        {
            int start = file.AddTimes([0]);
            content["animations"] = Glb.List(clips.Select(clip => Bake(file, skeleton, clip, start)));
        }
        content["nodes"] = Glb.List(nodes);
        content["scenes"] = Glb.List([new JsonObject { ["nodes"] = Glb.List(skeleton is null || mesh is null ? [0] : (int[])[0, joints.Count]) }]);
        content["scene"] = 0;
        return file.Write(content);
    }

    static JsonObject Node(Skeleton skeleton, int joint, List<int> joints)
    {
        var at = skeleton.At(joint) * Size;
        var node = new JsonObject { ["name"] = skeleton.Name(joint), ["translation"] = Glb.List([at.X, at.Y, at.Z]) };
        var children = joints.FindAll(child => skeleton.Parent(child) == joint);
        if (children.Count > 0)
            node["children"] = Glb.List(children);
        return node;
    }

    static JsonObject Mesh(Glb file, string name, MeshBuilder mesh, bool jointed)
    {
        var (corners, index) = Indexed(mesh.Vertices);
        var attributes = new JsonObject
        {
            ["POSITION"] = file.Add(corners.ConvertAll(vertex => vertex.Place * Size)),
            ["NORMAL"] = file.Add(corners.ConvertAll(vertex => vertex.Normal)),
            ["TEXCOORD_0"] = file.Add(corners.ConvertAll(vertex => Palette.Place(vertex.Cell))),
        };
        if (jointed)
        {
            attributes["JOINTS_0"] = file.AddBytes(corners.ConvertAll(vertex => (uint)(vertex.Joint | vertex.Second << 8)));
            attributes["WEIGHTS_0"] = file.Add(corners.ConvertAll(vertex => new Vector4(1 - vertex.Share, vertex.Share, 0, 0)));
        }
        var part = new JsonObject { ["attributes"] = attributes, ["indices"] = file.AddIndex(index) };
        return new() { ["name"] = name, ["primitives"] = Glb.List([part]) };
    }

    // A joint that keeps still has one key; one that stays in its rest pose has none.
    static JsonObject Bake(Glb file, Skeleton skeleton, Clip clip, int start)
    {
        int steps = (int)MathF.Round(clip.Seconds * PosesPerSecond);
        var poses = new (Quaternion Turn, Vector3 Place)[steps + 1][];
        for (int i = 0; i <= steps; i++)
        {
            var pose = new Pose(skeleton);
            clip.Shape(pose, clip.Loop && i == steps ? 0 : (float)i / steps);
            poses[i] = pose.Locals();
        }
        int times = file.AddTimes([.. poses.Select((_, i) => clip.Seconds * i / steps)]);
        JsonArray channels = [], samplers = [];
        for (int joint = 0; joint < skeleton.Count; joint++)
        {
            var turns = Turns(poses, joint);
            if (turns.Exists(turn => Vector4.Distance(turn, turns[0]) > 1e-5f))
                Track(joint, "rotation", times, file.Add(turns));
            else if (MathF.Abs(turns[0].W) < 1 - 1e-7f)
                Track(joint, "rotation", start, file.Add(turns[..1]));
            var places = poses.Select(pose => pose[joint].Place * Size).ToList();
            if (places.Exists(place => Vector3.Distance(place, places[0]) > 1e-5f))
                Track(joint, "translation", times, file.Add(places));
            else if (Vector3.Distance(places[0], skeleton.At(joint) * Size) > 1e-5f)
                Track(joint, "translation", start, file.Add(places[..1]));
        }
        return new() { ["name"] = clip.Name, ["channels"] = channels, ["samplers"] = samplers };

        void Track(int joint, string path, int input, int output)
        {
            channels.Add(new JsonObject { ["sampler"] = samplers.Count, ["target"] = new JsonObject { ["node"] = joint, ["path"] = path } });
            samplers.Add(new JsonObject { ["input"] = input, ["output"] = output });
        }
    }

    // Neighbouring keys rotate by the shortest arc.
    static List<Vector4> Turns((Quaternion Turn, Vector3 Place)[][] poses, int joint)
    {
        var turns = new List<Vector4>(poses.Length);
        foreach (var pose in poses)
        {
            var turn = pose[joint].Turn.AsVector4();
            turns.Add(turns.Count > 0 && Vector4.Dot(turn, turns[^1]) < 0 ? -turn : turn);
        }
        return turns;
    }

    // Merges identical vertices.
    static (List<Vertex> Vertices, List<ushort> Index) Indexed(List<Vertex> all)
    {
        var known = new Dictionary<Vertex, ushort>();
        var corners = new List<Vertex>();
        var index = new List<ushort>(all.Count);
        foreach (var vertex in all)
        {
            var rounded = vertex with { Normal = Vector3.Normalize(new(Round(vertex.Normal.X), Round(vertex.Normal.Y), Round(vertex.Normal.Z))) };
            if (!known.TryGetValue(rounded, out ushort at))
            {
                known[rounded] = at = checked((ushort)corners.Count);
                corners.Add(rounded);
            }
            index.Add(at);
        }
        return (corners, index);

        static float Round(float part) => MathF.Round(part * 250) / 250;
    }
}
