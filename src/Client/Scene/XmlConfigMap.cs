using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace Willowgate;

/// Places on a map, in cells; the height is Y.
public sealed record NpcInfo(int id, Vector3 position);
public sealed record MonsterInfo(int id, int number, Vector3 position, float radius);
public sealed record PortalInfo(int id, Vector3 position, Vector3 bornPosition, float radius);

/// The layout file of a map: who stands where.
public sealed class XmlConfigMap
{
    public Dictionary<int, NpcInfo> Npcs { get; } = [];
    public List<MonsterInfo> Monsters { get; } = [];
    public Dictionary<int, PortalInfo> Portals { get; } = [];
    public List<SafeAreaInfo> SafeAreas { get; } = [];

    /// Null when the map has no such file.
    public static XmlConfigMap? Of(int map) => Assets.Load<TextFile>($"Xml/{map}") is { } file ? new(file.Text) : null;

    /// What was read before a mistake stays.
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
                    Add(Npcs, new(Whole(record, "id"), Place(record, "position")), static npc => npc.id);
                    break;
                case "MonsterDef" when name == "monsterdef":
                    Monsters.Add(new(Whole(record, "id"), Whole(record, "number"), Place(record, "position"), Number(record, "radius")));
                    break;
                case "PortalDef":
                    Add(Portals, new(Whole(record, "id"), Place(record, "position"), Place(record, "bornPosition"), Number(record, "radius")),
                        static portal => portal.id);
                    break;
                case "SafeAreaDef" when name == "safeareadef":
                    SafeAreas.Add(new([.. record.Elements("position").Select(static corner => new Vector2(Number(corner, "x"), Number(corner, "y")))]));
                    break;
            }
    }

    /// Of two with one id the first counts.
    static void Add<T>(Dictionary<int, T> into, T record, Func<T, int> id)
    {
        if (!into.TryAdd(id(record), record))
            DebugHelper.Log(DebugTypeEnum.OtherLog, $"{typeof(T).Name} {id(record)} stands twice");
    }

    /// The file's y is the row, its z the height.
    static Vector3 Place(XElement record, string name) =>
        record.Elements(name).LastOrDefault() is { } place ? new(Number(place, "x"), Number(place, "z"), Number(place, "y")) : default;

    static int Whole(XElement record, string name) => (int)Number(record, name);

    static float Number(XElement record, string name) =>
        float.TryParse((string?)record.Element(name)?.Attribute("value"), CultureInfo.InvariantCulture, out float number) ? number : 0;
}
