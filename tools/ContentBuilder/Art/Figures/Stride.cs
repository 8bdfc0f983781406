namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>The step cycle of a foot: while on the ground it moves backwards as fast as its owner goes forward, so it does not slide. `Front` and `Back` are
/// how far before and behind the hip it touches the ground, `Lift` how high it swings.</summary>
readonly record struct Stride(float Speed, float Seconds, float Front, float Back, float Lift)
{
    /// <summary>The fraction of the cycle in which the foot is on the ground.</summary>
    public float Contact => (Front + Back) / (Speed * Seconds);

    /// <summary>Whether the foot is on the ground at this moment, and how much of that time, or of its swing, has passed.</summary>
    public (bool Stands, float Passed) At(float t)
    {
        t -= MathF.Floor(t);
        return t < Contact ? (true, t / Contact) : (false, (t - Contact) / (1 - Contact));
    }

    /// <summary>The offset in front of the hip and height at this moment. It leaves the ground at once and comes down from above.</summary>
    public (float Ahead, float Up) Foot(float t)
    {
        var (stands, passed) = At(t);
        float swung = passed * passed * (3 - 2 * passed);
        return stands ? (Front - (Front + Back) * passed, 0) : (-Back + (Front + Back) * swung, Lift * MathF.Sqrt(MathF.Sin(MathF.PI * passed)));
    }

    /// <summary>Two-bone inverse kinematics: the rotations about x that bring the end of a leg to a target. Points are (z, y): `upper` and `lower` the bones at
    /// rest, `target` as seen from the upper joint. The middle joint points forward with `bend` 1, backwards with -1.</summary>
    public static (float Upper, float Lower) Reach(Vector2 upper, Vector2 lower, Vector2 target, float bend)
    {
        float a = upper.Length(), b = lower.Length(), far = Math.Clamp(target.Length(), MathF.Abs(a - b) + .001f, a + b - .0005f);
        float toTarget = Angle(target), open = MathF.Acos((a * a + far * far - b * b) / (2 * a * far));
        float first = toTarget + bend * open;
        var middle = new Vector2(MathF.Sin(first), -MathF.Cos(first)) * a;
        float second = Angle(Vector2.Normalize(target) * far - middle);
        float turn = first - Angle(upper);
        return (-Degrees(turn), -Degrees(second - Angle(lower) - turn));

        static float Angle(Vector2 v) => MathF.Atan2(v.X, -v.Y);
        static float Degrees(float angle) => MathF.IEEERemainder(angle, MathF.Tau) * 180 / MathF.PI;
    }
}
