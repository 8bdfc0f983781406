namespace Willowgate.ContentBuilder.Art;

/// <summary>Derives colours from other colours. Colours are 0xRRGGBB.</summary>
static class Tint
{
    /// <summary>Interpolates from `a` to `b` by `share`.</summary>
    public static uint Mix(uint a, uint b, float share)
    {
        uint Part(int shift)
        {
            float x = (a >> shift) & 255, y = (b >> shift) & 255;
            return (uint)(x + (y - x) * share) << shift;
        }
        return Part(16) | Part(8) | Part(0);
    }

    /// <summary>Lighter or darker as a painter does it: cool colours are duller in the shade, warm ones grow redder in it and yellower in the light. `by` is a
    /// fraction of the perceptual lightness range.</summary>
    public static uint Shade(uint colour, float by)
    {
        const float Orange = 60 * MathF.PI / 180, Yellow = 95 * MathF.PI / 180;
        var (light, strength, hue) = Seen(colour);
        float to = Math.Clamp(light + by, 0, .985f), warm = MathF.Max(0, MathF.Cos(hue - Orange));
        if (by < 0)
            strength *= MathF.Max(.2f, 1 + 1.5f * by * (1 - .7f * warm));
        else
            strength *= MathF.Min(1, 2.4f * (1 - to) / MathF.Max(.01f, 1 - light));
        float turned = hue + warm * by * (by < 0 ? 1.2f : 1.8f);
        return Shown(to, strength, by > 0 && hue < Yellow ? MathF.Min(turned, Yellow) : turned);
    }

    // Lightness, chroma and hue in the perceptual colour space Oklab.
    static (float Light, float Strength, float Hue) Seen(uint colour)
    {
        float r = Linear(colour >> 16), g = Linear(colour >> 8), b = Linear(colour);
        float l = MathF.Cbrt(.41222147f * r + .53633254f * g + .05144599f * b);
        float m = MathF.Cbrt(.21190350f * r + .68069954f * g + .10739696f * b);
        float s = MathF.Cbrt(.08830246f * r + .28171884f * g + .62997870f * b);
        float x = 1.97799850f * l - 2.42859221f * m + .45059371f * s, y = .02590404f * l + .78277177f * m - .80867577f * s;
        return (.21045426f * l + .79361779f * m - .00407205f * s, MathF.Sqrt(x * x + y * y), MathF.Atan2(y, x));
    }

    static uint Shown(float light, float strength, float hue)
    {
        float x = strength * MathF.Cos(hue), y = strength * MathF.Sin(hue);
        float l = Cube(light + .39633778f * x + .21580376f * y);
        float m = Cube(light - .10556135f * x - .06385417f * y);
        float s = Cube(light - .08948418f * x - 1.29148555f * y);
        return Byte(4.07674166f * l - 3.30771159f * m + .23096993f * s) << 16
            | Byte(-1.26843800f * l + 2.60975740f * m - .34131940f * s) << 8
            | Byte(-.00419609f * l - .70341861f * m + 1.70761470f * s);
    }

    static float Cube(float v) => v * v * v;

    static float Linear(uint part)
    {
        float v = (part & 255) / 255f;
        return v <= .04045f ? v / 12.92f : MathF.Pow((v + .055f) / 1.055f, 2.4f);
    }

    static uint Byte(float v)
    {
        v = Math.Clamp(v, 0, 1);
        return (uint)MathF.Round(255 * (v <= .0031308f ? v * 12.92f : 1.055f * MathF.Pow(v, 1 / 2.4f) - .055f));
    }
}
