using System.Runtime.InteropServices;

namespace Willowgate.ContentBuilder.Publish;

/// <summary>Hard-links a file that will not change, or copies it where that fails.</summary>
static class HardLink
{
    public static void Create(string file, string name)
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
