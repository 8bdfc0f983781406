namespace Willowgate.Tables;

/// Lists of folders and files, and the folders that a file needs.
public static class PathCreater
{
    /// All folders below this one, breadth first, then the folder itself.
    public static string[] GetDirs(string root)
    {
        var all = new List<string>();
        for (string[] level = Directory.GetDirectories(root); level.Length > 0; level = [.. level.SelectMany(Directory.GetDirectories)])
            all.AddRange(level);
        return [.. all, root];
    }

    /// The files directly in each of the folders.
    public static string[] GetFiles(string[] folders) => [.. folders.SelectMany(Directory.GetFiles)];

    public static string[] RemovePathBySuffix(string[] paths, string suffix) =>
        [.. paths.Where(path => !path.EndsWith(suffix, StringComparison.Ordinal))];

    public static string[] ReplacePaths(string[] paths, string old, string now) =>
        [.. paths.Select(path => path.Replace(old, now, StringComparison.Ordinal))];

    /// Creates the file's parent folders.
    public static void CreatePathHaveFileName(string path)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder)
            Directory.CreateDirectory(folder);
    }
}
