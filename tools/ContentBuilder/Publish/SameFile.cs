using System.Runtime.InteropServices;

namespace Willowgate.ContentBuilder.Publish;

/// A second name for a file that nobody will change: it takes neither time nor room.
static class SameFile
{
    public static void Put(string file, string name)
    {
        if (!(OperatingSystem.IsWindows() ? CreateHardLink(name, file, 0) : link(file, name) == 0))
            File.Copy(file, name);
    }

    [DllImport("libc")]
    static extern int link([MarshalAs(UnmanagedType.LPUTF8Str)] string file, [MarshalAs(UnmanagedType.LPUTF8Str)] string name);

    [DllImport("kernel32", EntryPoint = "CreateHardLinkW", CharSet = CharSet.Unicode)]
    [return: MarshalAs(UnmanagedType.Bool)]
    static extern bool CreateHardLink(string name, string file, nint security);
}
