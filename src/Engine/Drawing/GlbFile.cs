using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.Json;

namespace Engine;

/// <summary>A glTF binary: the JSON description and its buffers.</summary>
sealed class GlbFile
{
    const uint Magic = 0x46546C67;

    readonly JsonElement _accessors, _views;
    readonly byte[] _bytes;
    readonly int _numbers;

    public GlbFile(byte[] bytes)
    {
        _bytes = bytes;
        if (bytes.Length < 20 || BinaryPrimitives.ReadUInt32LittleEndian(bytes) != Magic)
            throw new InvalidDataException("no glTF binary");
        int length = BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(12));
        Root = JsonDocument.Parse(bytes.AsMemory(20, length)).RootElement;
        _numbers = 20 + length + 8;
        Root.TryGetProperty("accessors", out _accessors);
        Root.TryGetProperty("bufferViews", out _views);
    }

    public JsonElement Root { get; }

    /// <summary>The members of a list; none when the file has no such list.</summary>
    public JsonElement[] List(string name) => Root.TryGetProperty(name, out var list) ? [.. list.EnumerateArray()] : [];

    public static int Int(JsonElement of, string name, int missing) => of.TryGetProperty(name, out var value) ? value.GetInt32() : missing;

    public static float[]? Floats(JsonElement of, string name) =>
        of.TryGetProperty(name, out var list) ? [.. list.EnumerateArray().Select(number => number.GetSingle())] : null;

    /// <summary>Reads an accessor as floats; normalised integers become 0..1.</summary>
    public float[] Floats(int accessor)
    {
        var description = _accessors[accessor];
        var view = _views[description.GetProperty("bufferView").GetInt32()];
        int kind = description.GetProperty("componentType").GetInt32(), count = description.GetProperty("count").GetInt32();
        int parts = description.GetProperty("type").GetString() switch
        {
            "SCALAR" => 1,
            "VEC2" => 2,
            "VEC3" => 3,
            "VEC4" => 4,
            "MAT4" => 16,
            var other => throw new InvalidDataException($"numbers of type {other}"),
        };
        int size = kind switch { 5121 => 1, 5123 => 2, _ => 4 }, stride = Int(view, "byteStride", parts * size);
        bool share = description.TryGetProperty("normalized", out var normalized) && normalized.GetBoolean();
        var data = _bytes.AsSpan(_numbers + Int(view, "byteOffset", 0) + Int(description, "byteOffset", 0));
        float[] values = new float[count * parts];
        if (kind == 5126 && stride == parts * size && BitConverter.IsLittleEndian)
        {
            MemoryMarshal.Cast<byte, float>(data)[..values.Length].CopyTo(values);
            return values;
        }
        for (int i = 0; i < values.Length; i++)
        {
            var number = data[(i / parts * stride + i % parts * size)..];
            values[i] = kind switch
            {
                5126 => BinaryPrimitives.ReadSingleLittleEndian(number),
                5121 => number[0] / (share ? 255f : 1),
                5123 => BinaryPrimitives.ReadUInt16LittleEndian(number) / (share ? 65535f : 1),
                5125 => BinaryPrimitives.ReadUInt32LittleEndian(number),
                _ => throw new InvalidDataException($"numbers of kind {kind}"),
            };
        }
        return values;
    }

    public T[] Vectors<T>(int accessor) where T : unmanaged => MemoryMarshal.Cast<float, T>(Floats(accessor)).ToArray();

    public int[] Ints(int accessor) => Array.ConvertAll(Floats(accessor), static value => (int)value);

    // The file has z toward the viewer and right-handed axes; here x is mirrored, so a figure that faced +z still does.

    public static Vector3 Mirror(Vector3 v) => v with { X = -v.X };
    public static Quaternion Mirror(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);
}
