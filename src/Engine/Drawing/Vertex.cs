using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>A vertex of a widget, a glyph, a particle or a model.</summary>
[StructLayout(LayoutKind.Sequential)]
struct Vertex(Vector3 position, Vector2 at, uint color, byte slot = 0, bool grey = false)
{
    public Vector3 Position = position;

    /// <summary>Texture coordinates; (0, 0) is the lower left corner.</summary>
    public Vector2 At = at;

    /// <summary>Red in the lowest byte, alpha in the highest; not multiplied by alpha.</summary>
    public uint Color = color;

    /// <summary>The index of its texture among the call's textures.</summary>
    public byte Slot = slot;

    /// <summary>1 = drawn in greys at 60% brightness.</summary>
    public byte Grey = grey ? (byte)1 : (byte)0;

    readonly ushort _unused;

    /// <summary>Packs four channels of 0..1 into one number.</summary>
    public static uint Pack(Vector4 color)
    {
        color = Vector4.Clamp(color, Vector4.Zero, Vector4.One) * 255 + new Vector4(0.5f);
        return (uint)color.X | (uint)color.Y << 8 | (uint)color.Z << 16 | (uint)color.W << 24;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector4 Unpack(uint color) =>
        Vector128.ConvertToSingle(Vector128.WidenLower(Vector128.WidenLower(Vector128.CreateScalar(color).AsByte())).AsInt32())
            .AsVector4() * (1 / 255f);
}

/// <summary>The extra data of a lit model's vertex: normal and skinning.</summary>
[StructLayout(LayoutKind.Sequential)]
struct Surface
{
    public Vector3 Normal;

    /// <summary>The direction in which the outline extrudes it: the same for all vertices at one position.</summary>
    public Vector3 Edge;

    /// <summary>Up to four joints, a byte each, and their weights, which add up to 255.</summary>
    public uint Joints, Weights;
}
