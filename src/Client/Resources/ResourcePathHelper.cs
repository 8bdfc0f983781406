using System.Xml;
using System.Xml.Linq;

namespace Willowgate;

/// Where a resource lies, and how it is loaded.
public sealed class ResourceFileInfo(string path, ResourceFileInfo.ResourceType type, string digest)
{
    public enum ResourceType { Type_NONE, Type_Resource, Type_Stream, Type_Download }

    public ResourceType Type => type;

    /// Of a sound: its copy on this machine, or its address on the server.
    public string Path => type is ResourceType.Type_Stream or ResourceType.Type_Download ? SoundFiles.AddressOf(path) : path;

    /// Name and digest of the file, where there is one.
    internal string File => path;
    internal string Digest => digest;
}

/// The list of resources that are asked for by name: sounds, most of all.
public static class ResourcePathHelper
{
    const string List = "ResourcePathList";

    static DataCreaterManager Owner => DataCreaterManager.instance;

    internal static IReadOnlyCollection<ResourceFileInfo> All => Owner.Paths?.Values ?? (IReadOnlyCollection<ResourceFileInfo>)[];

    /// Null when nobody knows the name.
    public static ResourceFileInfo? GetPath(string head)
    {
        if (Owner.Paths is null)
            Read();
        if (Owner.Paths!.TryGetValue(head, out var file))
            return file;
        Log.Info($"Can't found Path :{head}");
        return null;
    }

    /// False when there is no such list. With `fetchesAll` also those sounds come from the server that were built here.
    internal static bool Read(bool fetchesAll = false)
    {
        var all = Owner.Paths = [];
        if (!Assets.Has<TextFile>(List) || Assets.Load<TextFile>(List) is not { } text)
            return false;
        try
        {
            foreach (var row in XElement.Parse(text.Text).Elements())
            {
                string path = (string?)row.Attribute("value") ?? "";
                var type = (ResourceFileInfo.ResourceType)((int?)row.Attribute("type") ?? 0);
                // In a source checkout the sounds lie in the built content.
                if (!fetchesAll && Assets.Has<Sound>(path))
                    type = ResourceFileInfo.ResourceType.Type_Resource;
                all.TryAdd((string?)row.Attribute("head") ?? "", new(path, type, (string?)row.Attribute("md5") ?? ""));
            }
        }
        catch (Exception e) when (e is XmlException or FormatException)
        {
            Log.Error($"{List} cannot be read: {e.Message}");
        }
        return all.Count > 0;
    }
}
