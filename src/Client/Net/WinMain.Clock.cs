namespace Willowgate;

/// <summary>The server's clock, extrapolated with the engine's real time. Any thread may read it.</summary>
public partial class WinMain
{
    /// <summary>Unix milliseconds in the year 9000: a later time from the server is invalid.</summary>
    internal const long LatestTimeMs = 221_850_000_000_000;

    internal const long Delay = 300;

    static long s_offsetMs;        // how far the server's clock is ahead of the engine's, in milliseconds
    static volatile bool s_isClockSet;

    static long RealMs => (long)(Clock.Real * 1000);

    /// <summary>Server time: Unix time in milliseconds. Local time until a server has sent it.</summary>
    public static long C_LocalTimeMs
    {
        get => s_isClockSet ? Volatile.Read(ref s_offsetMs) + RealMs : C_GetSystemTimeMs;
        set
        {
            Volatile.Write(ref s_offsetMs, value - RealMs);
            s_isClockSet = true;
        }
    }

    /// <summary>Other units are shown slightly late, so that their moves have arrived in full.</summary>
    public static long DelayServerTime => C_LocalTimeMs - Delay;
    public static long DelayServerSkillTime => C_LocalTimeMs - Delay;

    /// <summary>The local system time.</summary>
    public static long C_GetSystemTimeMs => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
    public static long GetTimeStamp() => DateTimeOffset.UtcNow.ToUnixTimeSeconds();
}
