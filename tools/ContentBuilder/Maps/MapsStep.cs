using System.Diagnostics;
using System.Globalization;
using Willowgate.ContentBuilder.Art;
using Willowgate.ContentBuilder.Art.Ground;
using Willowgate.ContentBuilder.Art.Props;

namespace Willowgate.ContentBuilder.Maps;

/// Turns the texts of `content/maps` into cells, ground and minimap.
static class MapsStep
{
    public static int Run(Build build)
    {
        try
        {
            string folder = Path.Combine(build.Source, "maps"), list = Path.Combine(folder, "legend.txt");
            var legend = new Legend(list);
            MapTables.Load(build.Source);
            int rebuilt = 0, faults = 0;
            string[] files = Directory.GetFiles(folder, "*.map");
            Array.Sort(files, StringComparer.Ordinal);
            string[] factors = FeatureFiles.In(Path.Combine(build.Source, "tables", "MapFactorDef"), "*");
            var shelves = new Dictionary<float, PropShelf>();
            foreach (string file in files)
            {
                var text = new MapText(file);
                var measures = MapTables.Measures(text.Resource);
                float scale = MapSheet.ScaleOf(measures);
                if (!shelves.TryGetValue(scale, out var props))
                    shelves[scale] = props = new(Path.Combine(build.Source, "art", "props"), Words(build), scale);
                var plan = new MapPlan(text, legend, props.Variants);
                foreach (string fault in MapTables.Blocked(text, plan.Code))
                {
                    Console.Error.WriteLine(fault);
                    faults++;
                }
                string land = Path.Combine(build.Source, "art", "lands", text.Land + ".txt");
                if (faults == 0 && build.Once($"maps/{Path.GetFileNameWithoutExtension(file)}", [file, list, land, .. factors, .. props.Files],
                    () => Make(build, text, plan, land, props, measures), "Maps", "Art", "Art/Ground", "Art/Props"))
                    rebuilt++;
            }
            build.Only("maps", files.Select(file => Path.GetFileNameWithoutExtension(file)!));
            build.Results.Add($"{files.Length} maps, {rebuilt} rebuilt");
            return faults == 0 ? 0 : 1;
        }
        catch (FormatException error)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
    }

    static string Words(Build build) => Path.Combine(build.Source, "art", "tokens.txt");

    static void Make(Build build, MapText text, MapPlan plan, string land, PropShelf props, MapFactorDef measures)
    {
        long begun = Stopwatch.GetTimestamp();
        string resource = text.Resource.ToString(CultureInfo.InvariantCulture);
        var country = new Land(land, Tokens.Read(Words(build)));
        var sheet = new MapSheet(text, plan, country, props, measures);
        var files = new List<(string Path, byte[] Bytes)>
        {
            ($"Maps2D/MapObstruct/{resource}.bytes", MapGridFile.Write(text.Width, text.Height, plan.Code)),
            ($"Maps2D/MinMap/{resource}.png", sheet.Minimap),
        };
        for (int index = 0; index < sheet.Tiles.Length; index++)
            files.Add(($"Maps2D/{resource}/{index}.jpg", sheet.Tiles[index]));
        // Figures must stand in the light in which the ground is painted.
        if (country.Light is { Length: > 0 } light)
            build.Write($"texts/lights/{resource}.txt",
                System.Text.Encoding.ASCII.GetBytes(string.Join(' ', light.Select(colour => $"#{(uint)colour & 0xffffff:X6}"))));
        bool isNew = false;
        foreach (var (path, bytes) in files)
            isNew |= build.Write(path, bytes);
        // The game asks whether one file is newer, and then fetches all of the map anew.
        if (isNew)
            foreach (var (path, _) in files)
                File.SetLastWriteTimeUtc(Path.Combine(build.Target, path), DateTime.UtcNow);
        Console.WriteLine($"{Path.GetFileName(text.File)}: {sheet.Tiles.Length} tiles in {Stopwatch.GetElapsedTime(begun).TotalSeconds:0.0} s");
    }
}
