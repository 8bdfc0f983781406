using System.Xml.Linq;

namespace Willowgate.ContentBuilder.Tables;

/// <summary>The models, sprites and sounds that exist in the built content.</summary>
sealed class Assets(string content)
{
    readonly Dictionary<string, HashSet<string>> _names = new()
    {
        // Tables cannot name a template in a folder: a figure has an alias in `content/art/names`.
        ["model"] = [.. Files(content, "templates", "*.xml", SearchOption.TopDirectoryOnly)],
        ["sprite"] = [.. Paths(content, "atlases", "*.xml").SelectMany(Pictures)],
        ["clip"] = [.. Files(content, "sounds", "*.*")],
    };

    public bool Has(string kind, string name) => _names[kind].Contains(name);

    static IEnumerable<string> Pictures(string atlas) =>
        XDocument.Load(atlas).Descendants("picture").Select(picture => (string?)picture.Attribute("name") ?? "");

    static IEnumerable<string> Files(string content, string folder, string pattern, SearchOption option = SearchOption.AllDirectories) =>
        Paths(content, folder, pattern, option).Select(path => Path.GetFileNameWithoutExtension(path));

    static string[] Paths(string content, string folder, string pattern, SearchOption option = SearchOption.AllDirectories)
    {
        folder = Path.Combine(content, folder);
        return Directory.Exists(folder) ? Directory.GetFiles(folder, pattern, option) : [];
    }
}
