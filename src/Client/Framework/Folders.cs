namespace Willowgate;

/// The folders of the client. Code uses only the folders before its own; start-up and map changes run through them in this order.
static class Folders
{
    public static readonly string[] All =
    [
        "Framework", "Config", "Net", "App", "Resources", "UI", "Login", "World", "Scene", "Hero", "Presentation",
        "Items", "Combat", "Growth", "Tasks", "Social", "Guild", "Activities", "Commerce", "MainScreen",
    ];

    /// From here on, scripts can patch methods.
    public static readonly int FirstPatched = Array.IndexOf(All, "UI");

    public static readonly int FirstFeature = Array.IndexOf(All, "Items");

    /// The index of the folder that contains a source file; -1 for a file that is in none of them.
    public static int OfFile(string path) =>
        path.Split('/', '\\') is var parts && Array.LastIndexOf(parts, "Client") is >= 0 and var client && client + 2 < parts.Length
            ? Array.IndexOf(All, parts[client + 1])
            : -1;
}
