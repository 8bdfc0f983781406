using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace Willowgate;

/// <summary>An NPC on a map. Its position is in cells; the height is Y.</summary>
public sealed record NpcInfo(int id, Vector3 position);

/// <summary>A group of monsters on a map. Its position is in cells; the height is Y.</summary>
public sealed record MonsterInfo(int id, int number, Vector3 position, float radius);

/// <summary>A map's layout file: NPCs, monsters, doors and safe areas.</summary>
public sealed class XmlConfigMap
{
    public Dictionary<int, NpcInfo> Npcs { get; } = [];
    public List<MonsterInfo> Monsters { get; } = [];
    public Dictionary<int, PortalInfo> Portals { get; } = [];
    public List<SafeAreaInfo> SafeAreas { get; } = [];

    /// <summary>Null when the map has no such file.</summary>
    public static XmlConfigMap? Of(int map) => Assets.Load<TextFile>($"Xml/{map}") is { } file ? new(file.Text) : null;

    /// <summary>Malformed XML is logged and gives an empty layout.</summary>
    public XmlConfigMap(string text)
    {
        try
        {
            var root = XDocument.Parse(text).Root!;
            foreach (var section in (root.Elements().FirstOrDefault() ?? root).Elements())
                Read(section);
        }
        catch (XmlException error)
        {
            DebugHelper.Log(DebugTypeEnum.OtherLog, error.Message);
        }
    }

    void Read(XElement section)
    {
        string name = section.Name.LocalName;
        foreach (var record in section.Elements())
            switch ((string?)section.Attribute("class"))
            {
                case "NpcDef" when name == "npcdef":
                    Add(Npcs, new(Integer(record, "id"), Position(record, "position")), static npc => npc.id);
                    break;
                case "MonsterDef" when name == "monsterdef":
                    Monsters.Add(new(Integer(record, "id"), Integer(record, "number"), Position(record, "position"),
                        Number(record, "radius")));
                    break;
                case "PortalDef":
                    Add(Portals, new(Integer(record, "id"), Position(record, "position"), Position(record, "bornPosition"),
                        Number(record, "radius")),
                        static portal => portal.id);
                    break;
                case "SafeAreaDef" when name == "safeareadef":
                    SafeAreas.Add(new([.. record.Elements().Select(Corner)]));
                    break;
            }
    }

    /// <summary>For a duplicate id the first entry wins.</summary>
    static void Add<T>(Dictionary<int, T> into, T record, Func<T, int> id)
    {
        if (!into.TryAdd(id(record), record))
            DebugHelper.Log(DebugTypeEnum.OtherLog, $"{typeof(T).Name} {id(record)} is listed twice");
    }

    /// <summary>The file's y is the row, its z the height.</summary>
    static Vector3 Position(XElement record, string name) =>
        record.Elements(name).LastOrDefault() is { } place ? new(Number(place, "x"), Number(place, "z"), Number(place, "y")) : default;

    /// <summary>Unlike other positions, a corner of a safe area is (x, z). Any other element counts as (0, 0).</summary>
    static Vector2 Corner(XElement element) => element.Name == "position" ? new(Number(element, "x"), Number(element, "z")) : default;

    static int Integer(XElement record, string name) =>
        int.TryParse((string?)record.Element(name)?.Attribute("value"), CultureInfo.InvariantCulture, out int number) ? number : 0;

    static float Number(XElement record, string name) =>
        float.TryParse((string?)record.Element(name)?.Attribute("value"), CultureInfo.InvariantCulture, out float number) ? number : 0;
}
