using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Engine;

/// <summary>The C heap of the main thread on Linux, in which a software driver keeps its textures and its work of each frame. The first
/// touch of a page is a fault, and those are slow, above all in a virtual machine: 10 ms a megabyte have been measured.</summary>
static unsafe class DriverHeap
{
    /// <summary>Options of `mallopt`.</summary>
    const int TrimThreshold = -1, MostMappings = -4;

    const int UsualMostMappings = 65536, Large = 512 << 10, KeptFree = 64 << 20;

    static delegate* unmanaged<int, int, int> s_setOption;
    static delegate* unmanaged<nuint, int> s_trim;

    /// <summary>From now on freed memory stays with the program, or each frame would map its many megabytes again. Large blocks for which
    /// the heap has no room are still mapped by themselves, so that the workers' decoded pictures go back to the system.</summary>
    public static void Start()
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad("libc.so.6", out nint library)
            || !NativeLibrary.TryGetExport(library, "mallopt", out nint set)
            || !NativeLibrary.TryGetExport(library, "malloc_trim", out nint trim))
            return;
        s_setOption = (delegate* unmanaged<int, int, int>)set;
        s_trim = (delegate* unmanaged<nuint, int>)trim;
        s_setOption(TrimThreshold, KeptFree);
    }

    /// <summary>Has a worker give back all free pages, such as those of the gaps that freed textures have left. Until it ends, up to 50 ms,
    /// whoever allocates from the heap waits, so the main thread too.</summary>
    public static Task Trim() => s_trim is null ? Task.CompletedTask : Task.Run(static () => s_trim(0));

    /// <summary>Whether the texture can be uploaded now without page faults. If not, a worker touches a block of its size; that is freed
    /// when the caller asks again, and the driver's allocation takes its place.</summary>
    public static bool HasRoomFor(Texture texture)
    {
        int bytes = texture.Waiting.Length;
        if (s_setOption is null || bytes < Large)
            return true;
        // The driver pads rows and levels.
        texture.Room ??= new((nuint)(bytes + bytes / 16));
        if (!texture.Room.Touching.IsCompleted)
            return false;
        texture.Room.Dispose();
        texture.Room = null;
        return true;
    }

    /// <summary>A block of the heap, never a mapping of its own.</summary>
    internal sealed class Room : SafeHandleZeroOrMinusOneIsInvalid
    {
        public Room(nuint size) : base(ownsHandle: true)
        {
            s_setOption(MostMappings, 0);
            SetHandle((nint)NativeMemory.Alloc(size));
            s_setOption(MostMappings, UsualMostMappings);
            Touching = Task.Run(() =>
            {
                NativeMemory.Clear((void*)handle, size);
                GC.KeepAlive(this);
            });
        }

        public Task Touching { get; }

        protected override bool ReleaseHandle()
        {
            NativeMemory.Free((void*)handle);
            return true;
        }
    }
}
