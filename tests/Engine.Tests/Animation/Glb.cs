using System.Text;

namespace Engine.Tests.Animation;

/// <summary>A tiny model: a post of two joints with one triangle, and a clip "lift" of one second in which the upper joint moves from (1, 1, 0) to (1, 3, 0)
/// and turns by 90 degrees about z.</summary>
static class Glb
{
    public static byte[] Post()
    {
        float half = MathF.Sqrt(0.5f);
        var numbers = new List<float>();
        var accessors = new List<string>();
        int Add(string type, int parts, params float[] values)
        {
            accessors.Add($$"""{"bufferView":{{accessors.Count}},"componentType":5126,"count":{{values.Length / parts}},"type":"{{type}}"}""");
            numbers.AddRange(values);
            return accessors.Count - 1;
        }
        int place = Add("VEC3", 3, 1, 1, 0, 2, 1, 0, 1, 2, 0);
        int joints = Add("VEC4", 4, 1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0);
        int weights = Add("VEC4", 4, 1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0);
        int rest = Add("MAT4", 16, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -1, -1, 0, 1);
        int times = Add("SCALAR", 1, 0, 1);
        int moves = Add("VEC3", 3, 1, 1, 0, 1, 3, 0);
        int turns = Add("VEC4", 4, 0, 0, 0, 1, 0, 0, half, half);

        int offset = 0;
        var views = new List<string>();
        foreach (int count in (int[])[9, 12, 12, 32, 2, 6, 8])
        {
            views.Add($$"""{"buffer":0,"byteOffset":{{offset * 4}},"byteLength":{{count * 4}}}""");
            offset += count;
        }
        string text = $$"""
            {"nodes":[{"name":"ground","children":[1]},{"name":"top","translation":[1,1,0]},{"mesh":0,"skin":0}],
             "skins":[{"joints":[0,1],"inverseBindMatrices":{{rest}} }],
             "meshes":[{"name":"body","primitives":[{"attributes":{"POSITION":{{place}},"JOINTS_0":{{joints}},"WEIGHTS_0":{{weights}} } }]}],
             "animations":[{"name":"lift","channels":[{"sampler":0,"target":{"node":1,"path":"translation"} },
              {"sampler":1,"target":{"node":1,"path":"rotation"} }],
               "samplers":[{"input":{{times}},"output":{{moves}} },{"input":{{times}},"output":{{turns}} }]}],
             "accessors":[{{string.Join(',', accessors)}}],"bufferViews":[{{string.Join(',', views)}}]}
            """;
        text = text.PadRight((text.Length + 3) / 4 * 4);
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(0x46546C67);
        writer.Write(2);
        writer.Write(28 + text.Length + numbers.Count * 4);
        writer.Write(text.Length);
        writer.Write(0x4E4F534A);
        writer.Write(Encoding.ASCII.GetBytes(text));
        writer.Write(numbers.Count * 4);
        writer.Write(0x004E4942);
        numbers.ForEach(writer.Write);
        return stream.ToArray();
    }
}
