using System.Runtime.InteropServices;

namespace Engine;

/// The C heap of the main thread on Linux, in which a software driver keeps its textures and its work of each frame.
/// The first touch of a page is a fault, and those are slow, above all in a virtual machine: 10 ms a megabyte have been measured.
static unsafe class DriverHeap
{
    /// Options of `mallopt`.
    const int TrimThreshold = -1, MostMappings = -4;

    const int UsualMostMappings = 65536, Large = 1 << 20, LeastBlock = 5 << 20, KeptFree = 64 << 20;

    static delegate* unmanaged<int, int, int> s_setOption;
    static delegate* unmanaged<nuint, int> s_trim;
    static Task? s_touching;
    static nint s_block;
    static int s_room;
    static long s_freedIn;

    /// From now on freed memory stays with the program, or each frame would map its many megabytes again. Large blocks for which the
    /// heap has no room are still mapped by themselves, so that the workers' decoded pictures go back to the system.
    public static void Start()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libc.so.6", out nint library)
            || !NativeLibrary.TryGetExport(library, "mallopt", out nint set) || !NativeLibrary.TryGetExport(library, "malloc_trim", out nint trim))
            return;
        s_setOption = (delegate* unmanaged<int, int, int>)set;
        s_trim = (delegate* unmanaged<nuint, int>)trim;
        s_setOption(TrimThreshold, KeptFree);
    }

    /// Has a worker give back the pages of the gaps that freed textures have left.
    public static void Trim()
    {
        if (s_trim is not null && Assets.ReadsAhead)
            Task.Run(static () => s_trim(KeptFree));
    }

    /// Whether a texture of so many bytes can be made now without page faults. If not, a worker touches a block for it; that is freed
    /// when the caller asks again, and the driver's allocations of that frame take its place.
    public static bool HasRoom(int bytes)
    {
        if (s_setOption is null || bytes < Large)
            return true;
        if (s_touching is { IsCompleted: false })
            return false;
        if (s_block != 0)
        {
            NativeMemory.Free((void*)s_block);
            (s_block, s_freedIn) = (0, Clock.Frame);
        }
        if (s_freedIn != Clock.Frame || s_room < bytes)
        {
            Reserve(Math.Max(bytes, LeastBlock));
            return false;
        }
        s_room -= bytes;
        return true;
    }

    static void Reserve(int bytes)
    {
        // The driver pads rows and levels.
        nuint size = (nuint)(bytes + bytes / 16);
        s_setOption(MostMappings, 0);
        nint block = (nint)NativeMemory.Alloc(size);
        s_setOption(MostMappings, UsualMostMappings);
        (s_block, s_room) = (block, bytes);
        s_touching = Task.Run(() => NativeMemory.Clear((void*)block, size));
    }
}
