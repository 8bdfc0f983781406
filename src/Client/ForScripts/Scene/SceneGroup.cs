using System.Xml;
using System.Xml.Linq;

namespace Willowgate;

/// <summary>Which scene a map is shown in, by the map's number.</summary>
public sealed class SceneGroup
{
    public Dictionary<string, string> m_scenes { get; } = [];

    /// <summary>Each element names a map and a scene; an omitted one is inherited from the previous element.</summary>
    public void Load(string xml)
    {
        m_scenes.Clear();
        string map = "", scene = "";
        foreach (var row in XDocument.Parse(xml).Root!.Elements())
        {
            map = Text(row, "mapID") ?? map;
            scene = Text(row, "sceneName") ?? scene;
            if (!m_scenes.TryAdd(map, scene))
                Log.Warn($"The scene of map {map} is named twice");
        }
    }

    public string Get(int mapID) => m_scenes.GetValueOrDefault($"{mapID}", "");

    static string? Text(XElement row, string name) => (string?)row.Attribute(name) is { Length: > 0 } text ? text : null;
}

/// <summary>The same from a file of its own.</summary>
public sealed class SceneGroupData : SingleInstance<SceneGroupData>
{
    readonly SceneGroup _group = new();

    /// <summary>A file that cannot be read leaves the list empty. Scripts call this, so it reads the game's own files only.</summary>
    public void Load(string path)
    {
        _group.m_scenes.Clear();
        if (!Files.IsOwn(path) || Files.Read(path) is not { } bytes)
        {
            DebugHelper.Log(DebugTypeEnum.PathLog, $"不存在这样的路径 {path}");
            return;
        }
        try
        {
            _group.Load(System.Text.Encoding.UTF8.GetString(bytes));
        }
        catch (XmlException error)
        {
            Log.Error($"{path}: {error.Message}");
        }
    }

    public string GetSceneNameByMapID(int mapID) => _group.Get(mapID);
}
