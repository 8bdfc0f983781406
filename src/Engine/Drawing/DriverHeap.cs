using System.Runtime.InteropServices;

namespace Engine;

/// The C heap of the main thread on Linux, in which a software driver keeps its textures and its work of each frame.
/// The first touch of a page is a fault, and those are slow, above all in a virtual machine: 10 ms a megabyte have been measured.
static unsafe class DriverHeap
{
    /// Options of `mallopt`.
    const int TrimThreshold = -1, MapThreshold = -3, MostMappings = -4;

    const int UsualMostMappings = 65536, Large = 2 << 20, KeptFree = 256 << 20;

    static delegate* unmanaged<int, int, int> s_setOption;
    static Task? s_touching;
    static nint s_block;
    static int s_room;

    /// From now on freed memory stays with the program. Otherwise each frame would map its many megabytes again.
    public static void Start()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libc.so.6", out nint library)
            || !NativeLibrary.TryGetExport(library, "mallopt", out nint set))
            return;
        s_setOption = (delegate* unmanaged<int, int, int>)set;
        s_setOption(TrimThreshold, KeptFree);
        s_setOption(MapThreshold, Large);
    }

    /// Whether a texture of so many bytes can be made now without page faults. If not, a worker touches a block for it; that is freed
    /// when the caller asks again, and the driver's allocation takes its place.
    public static bool HasRoom(int bytes)
    {
        if (s_setOption is null || bytes < Large)
            return true;
        if (s_touching is { IsCompleted: false })
            return false;
        NativeMemory.Free((void*)s_block);
        bool fits = s_block != 0 && s_room >= bytes;
        s_block = 0;
        if (!fits)
            Reserve(bytes);
        return fits;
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
