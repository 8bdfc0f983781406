namespace Willowgate;

/// <summary>Directions on the ground, counted from +x toward +z.</summary>
public partial class Helpers
{
    const double DoubleDelta = 0.000001;

    public static bool EqualDouble(double a, double b) => a == b || Math.Abs((float)(a - b)) < DoubleDelta;
    public static bool GreaterThan(double a, double b) => a > b && !EqualDouble(a, b);

    /// <summary>0 to 2π.</summary>
    public static float GetRadian(float x, float z)
    {
        float radian = MathF.Atan2(z, x);
        return radian < 0 && !EqualDouble(z, 0) ? radian + MathF.Tau : Math.Abs(radian);
    }

    public static Vector3 GetDir(float radian) => new(MathF.Cos(radian), 0, MathF.Sin(radian));

    /// <summary>The rotation that turns +x to that direction.</summary>
    public static Quaternion GetQuaternion(float radian) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, -radian);

    /// <summary>A point turned clockwise around another.</summary>
    public static Vector2 RotatePoint(float centreX, float centreY, float degrees, float x, float y)
    {
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        float dx = x - centreX, dy = y - centreY;
        return new(centreX + dx * cos + dy * sin, centreY + dy * cos - dx * sin);
    }
}
