using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using Eight = System.Runtime.Intrinsics.Vector256<float>;

namespace Engine;

/// <summary>The look `Lit` for eight pixels at a time. It mirrors the figure shaders; the gallery
/// fails where their pictures differ.</summary>
readonly struct Toon(in Light light, float alpha)
{
    /// <summary>In the model's own measure: what a painted line is wide on a person.</summary>
    public const float OutlineWidth = 0.025f;

    readonly Vector3 _sun = light.Direction, _spot = Vector3.Normalize(light.Direction - Vector3.UnitZ);
    readonly Vector4 _shade = light.Ambient, _rim = light.Rim * 0.30f, _day = light.Colour * alpha * 255;
    readonly uint _cover = (uint)(alpha * 255 + 0.5f) << 24;

    /// <summary>256ths of what lies behind that shine through.</summary>
    public ushort Through { get; } = (ushort)((1 - alpha) * 256);

    /// <summary>What the colours of a figure are multiplied by in its outline.</summary>
    public static Vector4 Ink(Vector4 tint, in Light light) =>
        tint * new Vector4(0.27f, 0.20f, 0.26f, 1) * (Vector4.One + light.Colour) / 2;

    /// <summary>Darker near the ground, like a painted base.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static float Foot(float height)
    {
        float t = float.ClampNative(height, 0, 1);
        return 0.86f + 0.14f * t * t * (3 - 2 * t);
    }

    /// <summary>A colour that no light changes.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public uint Unlit(uint colour) => (alpha < 1 ? Vertex.Pack(Vertex.Unpack(colour) * alpha) : colour) & 0xFFFFFF | _cover;

    /// <summary>x, y, z: the normal, of any length.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Vector256<uint> Lit(Vector4 colour, SurfaceKind stuff, Eight x, Eight y, Eight z, Eight foot)
    {
        var scale = Eight.One / Vector256.Sqrt(x * x + y * y + z * z + Vector256.Create(1e-12f));
        var k = (x * _sun.X + y * _sun.Y + z * _sun.Z) * scale * 0.5f + Vector256.Create(0.5f);
        Eight toMiddle = Step(0.46f, 0.50f, k), toBright = Step(0.80f, 0.84f, k);
        var dark = colour * (stuff == SurfaceKind.Skin ? new(0.86f, 0.68f, 0.70f, 1) : _shade);
        Vector4 first = colour - dark, second = Vector4.MinNative(colour * 1.10f + new Vector4(0.045f, 0.035f, 0, 0), Vector4.One) - colour;
        var red = Vector256.Create(dark.X) + toMiddle * first.X + toBright * second.X;
        var green = Vector256.Create(dark.Y) + toMiddle * first.Y + toBright * second.Y;
        var blue = Vector256.Create(dark.Z) + toMiddle * first.Z + toBright * second.Z;
        if (stuff == SurfaceKind.Metal)
        {
            var spot = Step(0.93f, 0.95f, (x * _spot.X + y * _spot.Y + z * _spot.Z) * scale) * 0.85f;
            var band = Eight.One - Step(0.62f, 0.66f, k) * (Eight.One - Step(0.70f, 0.74f, k)) * 0.22f;
            red = (red + (Eight.One - red) * spot) * band;
            green = (green + (Vector256.Create(0.99f) - green) * spot) * band;
            blue = (blue + (Vector256.Create(0.94f) - blue) * spot) * band;
        }
        var rim = stuff == SurfaceKind.Mark ? Eight.Zero : Step(0.58f, 0.68f, Eight.One + z * scale) * Step(0.40f, 0.75f, k);
        return Byte((red + rim * _rim.X) * foot * _day.X) | Byte((green + rim * _rim.Y) * foot * _day.Y) << 8
            | Byte((blue + rim * _rim.Z) * foot * _day.Z) << 16 | Vector256.Create(_cover);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Eight Step(float from, float to, Eight at)
    {
        var t = Vector256.ClampNative((at - Vector256.Create(from)) * (1 / (to - from)), Eight.Zero, Eight.One);
        return t * t * (Vector256.Create(3f) - t - t);
    }

    /// <summary>Premultiplied: no channel exceeds the alpha.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Vector256<uint> Byte(Eight value) =>
        Vector256.ConvertToInt32Native(Vector256.ClampNative(value + Vector256.Create(0.5f), Eight.Zero, Vector256.Create(alpha * 255)))
            .AsUInt32();
}
