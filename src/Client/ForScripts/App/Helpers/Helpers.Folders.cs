namespace Willowgate;

/// <summary>The contents of a folder, given by path or "file://" address.</summary>
public partial class Helpers
{
    [NoScript] public static List<string> GetSubDirectorys(string folder) => GetSubNames(folder, Directory.GetDirectories);
    [NoScript] public static List<string> GetSubFiles(string folder) => GetSubNames(folder, Directory.GetFiles);

    static List<string> GetSubNames(string folder, Func<string, string[]> list)
    {
        const string Scheme = "file://";
        string path = folder.StartsWith(Scheme, StringComparison.Ordinal) ? folder[Scheme.Length..] : folder;
        if (Directory.Exists(path))
            return [.. list(path).Where(name => !name.EndsWith(".meta", StringComparison.Ordinal)).Order(StringComparer.Ordinal)];
        Log.Info($"Not found this path: {path}");
        return [];
    }
}
