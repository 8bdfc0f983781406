using System.Diagnostics;

namespace Engine;

/// <summary>Game time, which may be slowed or stopped, and real time beside it.</summary>
public static class Clock
{
    public const float Step = 0.02f;
    const double LongestFrame = 0.2;

    static long s_started = Stopwatch.GetTimestamp();
    static double s_moved, s_pending, s_sixtieths, s_measured;
    static int s_frames;
    static float s_scale = 1;

    /// <summary>Game seconds since the start; inside a fixed step, that step's time.</summary>
    public static double Time { get; private set; }

    /// <summary>Game seconds of this frame; inside a fixed step always 0.02.</summary>
    public static float Delta { get; private set; }

    /// <summary>Real seconds since the start. Any thread may ask.</summary>
    public static double Real => ByHand ? Volatile.Read(ref s_moved) : Stopwatch.GetElapsedTime(s_started).TotalSeconds;

    public static float RealDelta { get; private set; }

    /// <summary>0 to 10; at 0 steps, tweens and animations stand still while frames go on.</summary>
    public static float Scale { get => s_scale; set => s_scale = Math.Clamp(value, 0, 10); }

    public static long Frame { get; private set; }

    /// <summary>Whole sixtieths of a second since the last frame, for rules that are given per frame.</summary>
    public static int Sixtieths { get; private set; }

    /// <summary>Frames a second, measured over the last half second.</summary>
    public static float Rate { get; private set; }

    public static int TargetRate { get; set; } = 60;

    internal static bool ByHand { get; private set; }
    internal static long Steps { get; private set; }

    /// <summary>Starts a frame; returns how many fixed steps are due.</summary>
    internal static int Advance(double seconds)
    {
        if (ByHand)
            Volatile.Write(ref s_moved, s_moved + seconds);
        Frame++;
        RealDelta = (float)seconds;
        double game = Math.Min(seconds * Scale, LongestFrame);
        Delta = (float)game;
        Time += game;
        s_pending += game;
        // Allows for rounding, so that sums of sixtieths and fiftieths line up.
        int steps = Math.Min((int)((s_pending + 1e-7) / 0.02), 10);
        s_sixtieths += game * 60;
        Sixtieths = (int)(s_sixtieths + 1e-6);
        s_sixtieths -= Sixtieths;
        Measure(seconds);
        return steps;
    }

    internal static void EnterStep(out (double Time, float Delta) outside)
    {
        outside = (Time, Delta);
        Steps++;
        s_pending -= 0.02;
        Time -= s_pending;
        Delta = Step;
    }

    internal static void LeaveStep((double Time, float Delta) outside) => (Time, Delta) = outside;

    static void Measure(double seconds)
    {
        s_measured += seconds;
        s_frames++;
        if (s_measured < 0.5)
            return;
        Rate = (float)(s_frames / s_measured);
        s_measured = s_frames = 0;
    }

    /// <summary>Resets the clock; with a manual clock, real time advances only with the frames.</summary>
    internal static void Reset(bool byHand)
    {
        ByHand = byHand;
        s_started = Stopwatch.GetTimestamp();
        s_moved = s_pending = s_sixtieths = s_measured = Time = 0;
        s_frames = Sixtieths = 0;
        Delta = RealDelta = Rate = 0;
        Frame = Steps = 0;
        Scale = 1;
        TargetRate = 60;
    }
}
