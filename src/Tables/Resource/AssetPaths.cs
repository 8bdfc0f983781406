namespace Willowgate.Tables;

/// <summary>Two names of one asset: the path by which the game asks for it, and its file in the built content.</summary>
public static class AssetPaths
{
    public const string Root = "Assets/ABResources/";
    const string Template = ".prefab", Built = ".xml";

    /// <summary>Folders of the paths and of the files, and whether the extension differs. The first
    /// match wins, so templates come last.</summary>
    static readonly (string Path, string File, bool IsTemplate)[] s_folders =
    [
        ("GUI_Atlas/", "atlases/", true), ("LoadTexture/", "pictures/", false), ("ConfigFiles/", "texts/ConfigFiles/", false),
        ("Xml/", "texts/Xml/", false),
        ("LuaLogic/", "texts/luas/", false), ("Text/", "texts/", false), ("Material/", "materials/", false), ("Model/", "models/", false),
        ("Animator/", "animators/", false), ("", "templates/", true),
    ];

    /// <summary>"templates/UI/UIMap.xml" is asked for as "Assets/ABResources/UI/UIMap.prefab". Null when the
    /// game has no use for such a file.</summary>
    public static string? OfFile(string file)
    {
        foreach (var (path, folder, isTemplate) in s_folders)
            if (file.StartsWith(folder, StringComparison.Ordinal))
                return !isTemplate ? Root + path + file[folder.Length..]
                    : file.EndsWith(Built, StringComparison.Ordinal) ? $"{Root}{path}{file[folder.Length..^Built.Length]}{Template}" : null;
        return null;
    }

    /// <summary>The reverse mapping, without an extension.</summary>
    public static string FileOf(string path)
    {
        string below = Stem(path.StartsWith(Root, StringComparison.Ordinal) ? path[Root.Length..] : path);
        foreach (var (start, folder, _) in s_folders)
            if (below.StartsWith(start, StringComparison.Ordinal))
                return folder + below[start.Length..];
        return below;
    }

    /// <summary>The engine's asset name: the file's path below the folder of its kind.</summary>
    public static string NameOf(string path)
    {
        string file = FileOf(path);
        return file[(file.IndexOf('/') + 1)..];
    }

    /// <summary>Strips everything after the first dot of the file name.</summary>
    public static string Stem(string path) => path.IndexOf('.', path.LastIndexOf('/') + 1) is >= 0 and var point ? path[..point] : path;
}
