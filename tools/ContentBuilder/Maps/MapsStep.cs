using System.Diagnostics;
using System.Globalization;
using Willowgate.ContentBuilder.Art;
using Willowgate.ContentBuilder.Art.Ground;
using Willowgate.ContentBuilder.Art.Props;

namespace Willowgate.ContentBuilder.Maps;

/// <summary>Turns the files of `content/maps` into cells, ground tiles and minimaps, and checks what stands on them.</summary>
static class MapsStep
{
    public static int Run(Build build)
    {
        MapTables.Load(build.Source);
        var spots = new MapSpots(build.Source);
        var libraries = new Dictionary<float, PropLibrary>();
        var texts = MapText.All(Path.Combine(build.Source, "maps"));
        int rebuilt = texts.Count(text => Rebuild(build, text, libraries));
        build.Only("maps", texts.Select(text => text.Name));
        var faults = texts.SelectMany(text => Faults(build, text, spots)).ToList();
        faults.ForEach(Console.Error.WriteLine);
        build.Results.Add($"{texts.Count} maps, {rebuilt} rebuilt");
        return faults.Count == 0 ? 0 : 1;
    }

    static string GridPath(MapText text) => $"Maps2D/MapObstruct/{text.Resource}.bytes";

    // Reads the built cells, so that a new table row or spot is checked without repainting.
    static IEnumerable<string> Faults(Build build, MapText text, MapSpots spots)
    {
        var grid = MapGridFile.Read(File.ReadAllBytes(Path.Combine(build.Target, GridPath(text))));
        var named = spots.Of(text.SpotsOf).Select(spot => new MapPosition($"spot {spot.Key}", spot.Value, spot.Key.EndsWith("door", StringComparison.Ordinal)));
        return MapCheck.Faults(grid, text.WalkableFrom, [.. MapCheck.TablePositions(text.Resource), .. named]).Select(fault => $"{text.Name}.map: {fault}");
    }

    // False if the map is up to date.
    static bool Rebuild(Build build, MapText text, Dictionary<float, PropLibrary> libraries)
    {
        string art = Path.Combine(build.Source, "art"), tokens = Path.Combine(art, "tokens.txt"), places = Path.Combine(art, "places");
        string legend = Path.Combine(build.Source, "maps", "legend.txt");
        string[] factors = FeatureFiles.In(Path.Combine(build.Source, "tables", "MapFactorDef"), "*");
        var measures = MapTables.Measures(text.Resource);
        float scale = MapTiles.ScaleOf(measures);
        if (!libraries.TryGetValue(scale, out var props))
            libraries[scale] = props = new(Path.Combine(art, "props"), tokens, scale);
        var land = new Land(Path.Combine(art, "lands", text.Land + ".txt"), Tokens.Read(tokens));
        return build.Once($"maps/{text.Name}", [.. text.Files, legend, .. factors, .. land.Files, .. props.Files, .. Directory.GetFiles(places)],
            () => Write(build, text, new(text, new(legend), props, places, measures), land, props, measures), "Maps", "Art", "Art/Ground", "Art/Props");
    }

    static void Write(Build build, MapText text, MapPlan plan, Land land, PropLibrary props, MapFactorDef measures)
    {
        long begun = Stopwatch.GetTimestamp();
        string resource = text.Resource.ToString(CultureInfo.InvariantCulture);
        var ground = new MapTiles(text, plan.Terrain, land, props, measures);
        var files = new List<(string Path, byte[] Bytes)>
        {
            (GridPath(text), MapGridFile.Write(text.Width, text.Height, plan.Code)),
            ($"Maps2D/MinMap/{resource}.png", ground.Minimap),
        };
        for (int index = 0; index < ground.Tiles.Length; index++)
            files.Add(($"Maps2D/{resource}/{index}.jpg", ground.Tiles[index]));
        // Figures must be lit like the painted ground.
        if (land.Light is { Length: > 0 } light)
            build.Write($"texts/lights/{resource}.txt",
                System.Text.Encoding.ASCII.GetBytes(string.Join(' ', light.Select(colour => $"#{(uint)colour & 0xffffff:X6}"))));
        bool isNew = false;
        foreach (var (path, bytes) in files)
            isNew |= build.Write(path, bytes);
        // The game checks one file's date and then downloads the whole map again.
        if (isNew)
            foreach (var (path, _) in files)
                File.SetLastWriteTimeUtc(Path.Combine(build.Target, path), DateTime.UtcNow);
        Console.WriteLine($"{Path.GetFileName(text.File)}: {ground.Tiles.Length} tiles in {Stopwatch.GetElapsedTime(begun).TotalSeconds:0.0} s");
    }
}
