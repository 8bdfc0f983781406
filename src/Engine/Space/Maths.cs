using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>Maths helpers for numbers, vectors, rotations and colours.</summary>
public static class Maths
{
    static Random s_random = new();

    /// <summary>The unit vector; zero stays zero.</summary>
    public static Vector3 Normal(Vector3 v) => v == Vector3.Zero ? v : Vector3.Normalize(v);

    public static float Lerp(float a, float b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);
    public static Vector3 Lerp(Vector3 a, Vector3 b, float t) => Vector3.Lerp(a, b, Math.Clamp(t, 0, 1));
    public static Vector4 Lerp(Vector4 a, Vector4 b, float t) => Vector4.Lerp(a, b, Math.Clamp(t, 0, 1));
    public static Quaternion Slerp(Quaternion a, Quaternion b, float t) => Quaternion.Slerp(a, b, Math.Clamp(t, 0, 1));

    /// <summary>Goes at most `step` toward the goal and lands exactly on it.</summary>
    public static float Towards(float from, float to, float step) =>
        Math.Abs(to - from) <= step ? to : from + Math.Sign(to - from) * step;

    public static Vector3 Towards(Vector3 from, Vector3 to, float step)
    {
        var way = to - from;
        float length = way.Length();
        return length <= step || length == 0 ? to : from + way * (step / length);
    }

    /// <summary>Degrees between two directions, 0 to 180.</summary>
    public static float Angle(Vector3 a, Vector3 b)
    {
        float lengths = a.Length() * b.Length();
        return lengths == 0 ? 0 : float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1, 1)));
    }

    /// <summary>The rotation that faces a direction, without roll.</summary>
    public static Quaternion Look(Vector3 direction)
    {
        if (direction == Vector3.Zero)
            return Quaternion.Identity;
        direction = Vector3.Normalize(direction);
        float yaw = direction.X == 0 && direction.Z == 0 ? 0 : MathF.Atan2(direction.X, direction.Z);
        return Quaternion.CreateFromYawPitchRoll(yaw, -MathF.Asin(Math.Clamp(direction.Y, -1, 1)), 0);
    }

    /// <summary>Points nearer than 0.00001 count as one.</summary>
    public static bool Same(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 1e-10f;

    /// <summary>Rotations within a tenth of a degree count as one.</summary>
    public static bool Same(Quaternion a, Quaternion b) =>
        Math.Abs(Quaternion.Dot(Quaternion.Normalize(a), Quaternion.Normalize(b))) > 1 - 3.8e-7f;

    /// <summary>To the nearest whole number, halves to the even one.</summary>
    public static int Round(double value) => (int)Math.Round(value, MidpointRounding.ToEven);

    /// <summary>The upper bound is exclusive.</summary>
    public static int Random(int min, int max) => max <= min ? min : s_random.Next(min, max);

    /// <summary>Both bounds are inclusive.</summary>
    public static float Random(float min, float max) => min + (float)s_random.NextDouble() * (max - min);

    /// <summary>Makes the following random numbers repeatable.</summary>
    public static void Seed(int seed) => s_random = new(seed);

    /// <summary>At most seven digits, no exponent, no trailing zeros.</summary>
    public static string Text(float value)
    {
        string text = value.ToString("G7", CultureInfo.InvariantCulture);
        return text.Contains('E', StringComparison.Ordinal)
            ? ((decimal)value).ToString("0.############################", CultureInfo.InvariantCulture)
            : text;
    }

    /// <summary>Reads "#rrggbb" or "#rrggbbaa".</summary>
    public static Vector4 Color(string text)
    {
        var digits = text.AsSpan().TrimStart('#');
        if (digits.Length is not (6 or 8) || !uint.TryParse(digits, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out uint value))
            throw new FormatException($"\"{text}\" is no colour.");
        if (digits.Length == 6)
            value = value << 8 | 0xff;
        return new Vector4(value >> 24, value >> 16 & 0xff, value >> 8 & 0xff, value & 0xff) / 255;
    }

    /// <summary>Rotates about z first, then x, then y.</summary>
    public static Quaternion Rotation(Vector3 degrees) => Quaternion.CreateFromYawPitchRoll(
        float.DegreesToRadians(degrees.Y), float.DegreesToRadians(degrees.X), float.DegreesToRadians(degrees.Z));

    public static Vector3 Angles(Quaternion q)
    {
        q = Quaternion.Normalize(q);
        float sine = Math.Clamp(2 * (q.W * q.X - q.Y * q.Z), -1, 1);
        float pitch = MathF.Asin(sine), yaw, roll;
        if (Math.Abs(sine) > 0.99999f)
        {
            yaw = MathF.Atan2(2 * (q.W * q.Y - q.X * q.Z), 1 - 2 * (q.Y * q.Y + q.Z * q.Z));
            roll = 0;
        }
        else
        {
            yaw = MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y));
            roll = MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z));
        }
        return new(Turn(float.RadiansToDegrees(pitch)), Turn(float.RadiansToDegrees(yaw)), Turn(float.RadiansToDegrees(roll)));
    }

    /// <summary>Wraps an angle to 0..360.</summary>
    public static float Turn(float degrees)
    {
        float turn = degrees % 360;
        if (turn < 0)
            turn += 360;
        return turn >= 360 ? 0 : turn;
    }
}
