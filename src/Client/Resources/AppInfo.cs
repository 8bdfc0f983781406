namespace Willowgate;

/// <summary>The version of the resources that this installation has.</summary>
public static class AppInfo
{
    const string Key = "AppInfo.ResourceVersion", First = "21";

    static string BuiltIn =>
        Files.Exists(VersionFile) && Files.Read(VersionFile) is { } text ? System.Text.Encoding.UTF8.GetString(text) : First;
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

    /// <summary>Resets the version to the installed one.</summary>
    internal static void Forget() => Prefs.Delete(Key);
}
