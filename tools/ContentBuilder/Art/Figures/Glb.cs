using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json.Nodes;

namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Builds a binary glTF file: numeric data goes into one buffer, the rest into the JSON tree.</summary>
sealed class Glb
{
    const int Bytes = 5121, Shorts = 5123, Floats = 5126;
    const int Vertices = 34962, Index = 34963;

    readonly MemoryStream _data = new();
    readonly JsonArray _views = [], _accessors = [];

    public int Add(List<Vector2> values) => Add(values, "VEC2", Floats, Vertices);
    public int Add(List<Vector3> values) => Add(values, "VEC3", Floats, Vertices, true);
    public int Add(List<Vector4> values) => Add(values, "VEC4", Floats, Vertices);
    public int Add(List<Matrix4x4> values) => Add(values, "MAT4", Floats);
    public int AddBytes(List<uint> values) => Add(values, "VEC4", Bytes, Vertices);
    public int AddIndex(List<ushort> values) => Add(values, "SCALAR", Shorts, Index);
    public int AddTimes(List<float> values) => Add(values, "SCALAR", Floats, 0, true);

    int Add<T>(List<T> values, string shape, int type, int use = 0, bool bounds = false) where T : unmanaged
    {
        Pad(_data, 0);
        var bytes = MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(values));
        var view = new JsonObject { ["buffer"] = 0, ["byteOffset"] = _data.Length, ["byteLength"] = bytes.Length };
        if (use != 0)
            view["target"] = use;
        _views.Add(view);
        _data.Write(bytes);
        var accessor = new JsonObject { ["bufferView"] = _views.Count - 1, ["componentType"] = type, ["count"] = values.Count, ["type"] = shape };
        if (bounds)
            Bounds(accessor, MemoryMarshal.Cast<byte, float>(bytes), values.Count);
        _accessors.Add(accessor);
        return _accessors.Count - 1;
    }

    static void Bounds(JsonObject accessor, ReadOnlySpan<float> numbers, int count)
    {
        int parts = numbers.Length / count;
        float[] min = numbers[..parts].ToArray(), max = numbers[..parts].ToArray();
        for (int i = 0; i < numbers.Length; i++)
            (min[i % parts], max[i % parts]) = (MathF.Min(min[i % parts], numbers[i]), MathF.Max(max[i % parts], numbers[i]));
        accessor["min"] = List(min);
        accessor["max"] = List(max);
    }

    public static JsonArray List<T>(IEnumerable<T> items) => new([.. items.Select(item => item as JsonNode ?? JsonValue.Create(item))]);

    /// <summary>The finished file. `content` holds nodes, meshes, skins and animations.</summary>
    public byte[] Write(JsonObject content)
    {
        Pad(_data, 0);
        content["asset"] = new JsonObject { ["version"] = "2.0" };
        content["accessors"] = _accessors;
        content["bufferViews"] = _views;
        content["buffers"] = List([new JsonObject { ["byteLength"] = _data.Length }]);
        using var text = new MemoryStream();
        text.Write(Encoding.UTF8.GetBytes(content.ToJsonString()));
        Pad(text, (byte)' ');

        using var file = new MemoryStream();
        Words(file, 0x46546C67, 2, 28 + (uint)text.Length + (uint)_data.Length);
        Words(file, (uint)text.Length, 0x4E4F534A);
        text.WriteTo(file);
        Words(file, (uint)_data.Length, 0x004E4942);
        _data.WriteTo(file);
        return file.ToArray();
    }

    static void Pad(MemoryStream stream, byte with)
    {
        while (stream.Length % 4 != 0)
            stream.WriteByte(with);
    }

    static void Words(MemoryStream file, params ReadOnlySpan<uint> words)
    {
        Span<byte> bytes = stackalloc byte[4];
        foreach (uint word in words)
        {
            BinaryPrimitives.WriteUInt32LittleEndian(bytes, word);
            file.Write(bytes);
        }
    }
}
