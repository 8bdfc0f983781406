using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The CPU time that the calling thread has used. It stands still while the thread waits or
/// other programs have the processor.</summary>
public static class ThreadClock
{
    const int LinuxClockId = 3, MacClockId = 16;
    const nint WindowsCurrentThread = -2;

    /// <summary>A system call: not for inner loops.</summary>
    public static TimeSpan Used => OperatingSystem.IsWindows() ? UsedOnWindows() : UsedOnUnix();

    static TimeSpan UsedOnWindows() =>
        GetThreadTimes(WindowsCurrentThread, out _, out _, out long kernel, out long user) ? new(kernel + user) : throw Unreadable();

    static TimeSpan UsedOnUnix() => clock_gettime(OperatingSystem.IsMacOS() ? MacClockId : LinuxClockId, out var time) == 0
        ? new(time.Seconds * TimeSpan.TicksPerSecond + time.Nanoseconds / TimeSpan.NanosecondsPerTick)
        : throw Unreadable();

    static PlatformNotSupportedException Unreadable() => new("The thread's CPU time cannot be read.");

    [DllImport("libc")]
    static extern int clock_gettime(int clock, out TimeSpec time);

    [DllImport("kernel32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    static extern bool GetThreadTimes(nint thread, out long created, out long ended, out long kernel, out long user);

    [StructLayout(LayoutKind.Sequential)]
    struct TimeSpec
    {
        public nint Seconds, Nanoseconds;
    }
}
