namespace Willowgate;

/// The version of the resources that this installation has.
public static class AppInfo
{
    const string Key = "AppInfo.ResourceVersion", PackageKey = "AppInfo.Package", First = "21";

    static string BuiltIn => Files.Exists(VersionFile) && Files.Read(VersionFile) is { } text ? System.Text.Encoding.UTF8.GetString(text) : First;
    static string VersionFile => Path.Combine(HotPatchManager.StreamingAssetsPath, "version.txt");

    public static string ResourceVersion
    {
        get => Prefs.Text(Key) is { Length: > 0 } stored ? stored : BuiltIn;
        set
        {
            // Every address of the file server holds the version.
            if (value.Length > 0)
                Prefs.Set(Key, value);
        }
    }

    /// True once after each installation: its resources are newer than all that was fetched before.
    internal static bool MeetPackage(string digest)
    {
        if (Prefs.Text(PackageKey) == digest)
            return false;
        Prefs.Set(PackageKey, digest);
        Prefs.Delete(Key);
        return true;
    }
}
