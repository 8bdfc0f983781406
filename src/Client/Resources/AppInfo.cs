namespace Willowgate;

/// The version of the resources that this installation has.
public static class AppInfo
{
    const string Key = "AppInfo.ResourceVersion", BuiltIn = "21";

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
}
