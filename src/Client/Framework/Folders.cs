namespace Willowgate;

/// <summary>The folders of the client. Code uses only the folders before its own; start-up and map changes
/// run through them in this order.</summary>
static class Folders
{
    /// <summary>What the game itself does not call; most of it is for scripts. It repeats the names of the other folders.</summary>
    public const string ForScripts = "ForScripts";

    public static readonly string[] All =
    [
        "Framework", "Config", "Net", "App", "Resources", "UI", "Login", "World", "Scene", "Hero", "Presentation",
        "Items", "Combat", "Growth", "Tasks", "Social", "Guild", "Activities", "Commerce", "MainScreen", ForScripts,
    ];

    public static readonly int FirstFeature = Array.IndexOf(All, "Items");

    static readonly int s_firstPatched = Array.IndexOf(All, "UI");

    /// <summary>The index of the folder that contains a source file; -1 for a file that is in none of them.</summary>
    public static int OfFile(string path) => Array.IndexOf(All, FoldersOf(path).FirstOrDefault());

    /// <summary>Whether scripts can patch the methods of a source file.</summary>
    public static bool IsPatched(string path) =>
        Array.IndexOf(All, FoldersOf(path).FirstOrDefault(folder => folder != ForScripts)) >= s_firstPatched;

    /// <summary>The folders below the client's own that lead to a source file.</summary>
    static string[] FoldersOf(string path)
    {
        string[] parts = path.Split('/', '\\');
        int client = Array.LastIndexOf(parts, "Client");
        return client < 0 ? [] : parts[(client + 1)..^1];
    }
}
