namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>An animation event, at a fraction of the clip's length.</summary>
readonly record struct ClipEvent(float At, string Text, string Call = "OnEvent");

/// <summary>An animation clip: a formula that poses the joints for each t from 0 to 1. Nothing is recorded.</summary>
sealed record Clip(string Name, float Seconds, Action<Pose, float> Shape, params ClipEvent[] Events)
{
    /// <summary>The clip loops; its last pose is its first.</summary>
    public bool Loop { get; init; }

    /// <summary>Eased interpolation through key frames: t, value, t, value ...</summary>
    public static float Curve(float t, params ReadOnlySpan<float> keys)
    {
        int i = 0;
        while (i + 4 < keys.Length && t > keys[i + 2])
            i += 2;
        float x = Math.Clamp((t - keys[i]) / (keys[i + 2] - keys[i]), 0, 1);
        return keys[i + 1] + (keys[i + 3] - keys[i + 1]) * x * x * (3 - 2 * x);
    }

    public static float Wave(float t, float shift = 0) => MathF.Sin((t + shift) * MathF.Tau);
}
