using Willowgate.ContentBuilder.Tables;

namespace Willowgate.ContentBuilder.Maps;

/// <summary>Fills the size columns of `MapconfigDef` from the `.map` files.</summary>
static class MapSizes
{
    const string Columns = "\tm_mapWidth\tm_mapHight\tm_minMapWidth\tm_minMapHight";

    /// <summary>The lines of that table with the sizes appended to each row.</summary>
    public static string[] Add(string[] lines, string tables)
    {
        string maps = Path.GetFullPath(Path.Combine(tables, "..", "maps"));
        if (!Directory.Exists(maps))
            return lines;
        var texts = MapText.All(maps).ToDictionary(text => $"{text.Resource}");
        var rows = TablesStep.ReadOne(tables, "MapDef");
        var resources = rows.Rows.DistinctBy(row => row[0].Text).ToDictionary(row => row[0].Text, row => row[rows.IndexOf("m_map_resources")].Text);
        int columns = lines[0].Split('\t').Length;
        return [lines[0] + Columns, .. lines.Skip(1).Where(line => line.Length > 0 && line[0] != '#').Select(Measured)];

        string Measured(string line)
        {
            string[] cells = line.Split('\t');
            string size = SizeOf(cells[0]);
            Array.Resize(ref cells, columns);
            return string.Join('\t', cells) + size;
        }

        string SizeOf(string map)
        {
            if (!resources.TryGetValue(map, out string? resource) || !texts.TryGetValue(resource, out var text))
                return "";
            float scale = new MapFactorDef { m_cameraAngle = 30 }.ScaleZ;
            return FormattableString.Invariant(
                $"\t{text.Width * .48f:0.##}\t{text.Height * .32f * scale:0.####}\t{600 * text.Width}\t{400 * text.Height * scale:0}");
        }
    }
}
