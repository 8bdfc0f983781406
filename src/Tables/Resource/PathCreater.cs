namespace Willowgate.Tables;

/// <summary>Lists of folders and files, and the folders that a file needs.</summary>
public static class PathCreater
{
    /// <summary>All folders below this one, breadth first, then the folder itself.</summary>
    public static string[] GetDirs(string root)
    {
        var all = new List<string>();
        for (string[] level = Directory.GetDirectories(root); level.Length > 0; level = [.. level.SelectMany(Directory.GetDirectories)])
            all.AddRange(level);
        return [.. all, root];
    }

    /// <summary>The files directly in each of the folders.</summary>
    public static string[] GetFiles(string[] folders) => [.. folders.SelectMany(Directory.GetFiles)];

    public static string[] RemovePathBySuffix(string[] paths, string suffix) =>
        [.. paths.Where(path => !path.EndsWith(suffix, StringComparison.Ordinal))];

    public static string[] ReplacePaths(string[] paths, string old, string now) =>
        [.. paths.Select(path => path.Replace(old, now, StringComparison.Ordinal))];

    /// <summary>Creates the file's parent folders.</summary>
    public static void CreatePathHaveFileName(string path)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder)
            Directory.CreateDirectory(folder);
    }
}
