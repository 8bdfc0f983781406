namespace Willowgate.ContentBuilder.Art.Figures;

/// Bakes every text below content/art/figures into a model, its palette and, for those with a face, a portrait.
static class FigureStep
{
    // Portraits are made with all detail, the world's models with less.
    const float World = .45f, Small = .3f;

    public static int Make(Build build, string words)
    {
        string folder = Path.Combine(build.Source, "art", "figures"), list = Path.Combine(folder, "colours.txt");
        var colours = new Colours(list, Tokens.Read(words));
        build.Once("art/clips", [], () => MakeClips(build));
        int failed = 0;
        foreach (var (kind, make) in (ReadOnlySpan<(string, Action<Build, Recipe, Colours>)>)
            [("people", MakePerson), ("beasts", MakeBeast), ("mounts", MakeBeast), ("weapons", MakeWeapon), ("wings", MakeWings)])
            foreach (string file in Directory.GetFiles(Path.Combine(folder, kind), "*.txt").Order(StringComparer.Ordinal))
                try
                {
                    var recipe = new Recipe(file);
                    build.Once($"art/{kind}/{recipe.Name}", [words, list, .. recipe.Files], () => make(build, recipe, colours));
                }
                catch (Exception e) when (e is FormatException or FileNotFoundException or KeyNotFoundException)
                {
                    Console.Error.WriteLine($"{file}: {e.Message}");
                    failed = 1;
                }
        return failed;
    }

    // People share their movements; what the right hand holds decides which set.
    static void MakeClips(Build build)
    {
        foreach (var grip in Enum.GetValues<Grip>())
        {
            string name = "people/" + grip.ToString().ToLowerInvariant();
            var clips = PersonClips.For(grip);
            build.Write($"models/clips/{name}.glb", ModelFile.Write(null, Skeleton.Person, clips));
            build.Write($"animators/{name}.xml", Animators.ForPeople("clips/" + name, clips));
        }
        build.Write("animators/beasts.xml", Animators.ForBeasts(BeastClips.For(Beast.Wolf)));
        build.Write("animators/wings.xml", Animators.ForWings(Wings.Clips));
    }

    static void MakePerson(Build build, Recipe recipe, Colours colours)
    {
        Write(build, "people", recipe, People.Make(recipe, colours, World), []);
        var pose = new Pose(Skeleton.Person);
        pose.Turn("head", -10);
        Portrait(build, recipe, People.Make(recipe, colours, 1), pose, new(0, 1.015f, 0), .62f);
    }

    static void MakeBeast(Build build, Recipe recipe, Colours colours)
    {
        var (figure, beast) = Beasts.Make(recipe, colours, World);
        Write(build, beast.IsHorse ? "mounts" : "beasts", recipe, figure, BeastClips.For(beast));
        var head = figure.Skeleton.Rest(figure.Skeleton["head"]);
        Portrait(build, recipe, Beasts.Make(recipe, colours, 1).Figure, new(figure.Skeleton), head + new Vector3(0, .01f, .06f), beast.Thick * 3.4f);
    }

    static void MakeWings(Build build, Recipe recipe, Colours colours) =>
        Write(build, "wings", recipe, Wings.Make(recipe, colours, Small), Wings.Clips);

    static void MakeWeapon(Build build, Recipe recipe, Colours colours)
    {
        recipe.Expect(word => word == "shape" || colours.Has(word));
        var clay = new Clay(colours.For(recipe), Small);
        Weapons.Shape(recipe.Word("shape", ""))(clay);
        build.Write($"models/weapons/{recipe.Name}.glb", ModelFile.Write(clay, null, []));
        build.Write($"pictures/palettes/weapons/{recipe.Name}.png", clay.Colours.ToPng());
    }

    static void Write(Build build, string kind, Recipe recipe, Figure figure, Clip[] clips)
    {
        build.Write($"models/{kind}/{recipe.Name}.glb", ModelFile.Write(figure.Clay, figure.Skeleton, clips));
        build.Write($"pictures/palettes/{kind}/{recipe.Name}.png", figure.Clay.Colours.ToPng());
    }

    static void Portrait(Build build, Recipe recipe, Figure figure, Pose pose, Vector3 middle, float high)
    {
        const int Pixels = 256;
        var stage = new Stage(Pixels, Pixels, Pixels / high, middle, 6, -22) { Outline = .0095f };
        stage.Put(figure.Clay, Matrix4x4.Identity, pose.Skin());
        using var picture = stage.Draw();
        using var data = picture.Encode(SkiaSharp.SKEncodedImageFormat.Png, 100);
        build.Write($"pictures/portraits/{recipe.Name}.png", data.AsSpan());
    }
}
