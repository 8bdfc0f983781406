using System.Xml;
using System.Xml.Linq;

namespace Willowgate;

/// <summary>A resource's location, and how it is loaded.</summary>
public sealed class ResourceFileInfo(string path, ResourceFileInfo.ResourceType type, string digest)
{
    public enum ResourceType { Type_NONE, Type_Resource, Type_Stream, Type_Download }

    public ResourceType Type => type;

    /// <summary>For a sound: its local path, or its address on the server.</summary>
    public string Path => type is ResourceType.Type_Stream or ResourceType.Type_Download ? SoundFiles.AddressOf(path) : path;

    /// <summary>The name of the file, where there is one.</summary>
    internal string File => path;

    /// <summary>The digest of the file, where there is one.</summary>
    internal string Digest => digest;
}

/// <summary>The list of resources that are loaded by name, mainly sounds.</summary>
public static class ResourcePathHelper
{
    const string List = "ResourcePathList";

    static DataCreaterManager Owner => DataCreaterManager.instance;

    internal static IReadOnlyCollection<ResourceFileInfo> All => Owner.Paths?.Values ?? (IReadOnlyCollection<ResourceFileInfo>)[];

    /// <summary>Null for an unknown name.</summary>
    public static ResourceFileInfo? GetPath(string head)
    {
        if (Owner.Paths is null)
            Read();
        if (Owner.Paths!.TryGetValue(head, out var file))
            return file;
        Log.Error($"Can't found Path :{head}");
        return null;
    }

    /// <summary>False when there is no such list. With `fetchesAll` even locally built sounds are downloaded from the server.</summary>
    internal static bool Read(bool fetchesAll = false)
    {
        Owner.Paths = [];
        if (Assets.Has<TextFile>(List) && Assets.Load<TextFile>(List) is { } text)
            // In a source checkout the sounds are in the built content.
            Add(text.Text, static _ => true, path => !fetchesAll && Assets.Has<Sound>(path));
        return Owner.Paths.Count > 0;
    }

    /// <summary>A list's entries override existing ones.</summary>
    internal static void Add(string list, Func<ResourceFileInfo, bool> counts, Func<string, bool>? isBuilt = null)
    {
        try
        {
            foreach (var row in XElement.Parse(list).Elements())
            {
                string path = (string?)row.Attribute("value") ?? "";
                var type = isBuilt?.Invoke(path) == true ? ResourceFileInfo.ResourceType.Type_Resource
                    : (ResourceFileInfo.ResourceType)((int?)row.Attribute("type") ?? 0);
                var file = new ResourceFileInfo(path, type, (string?)row.Attribute("md5") ?? "");
                if (counts(file))
                    Owner.Paths![(string?)row.Attribute("head") ?? ""] = file;
            }
        }
        catch (Exception e) when (e is XmlException or FormatException)
        {
            Log.Error($"{List} cannot be read: {e.Message}");
        }
    }
}
