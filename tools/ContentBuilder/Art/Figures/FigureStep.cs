namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Bakes every recipe below content/art/figures into a model, its palette and, except for weapons and wings, a portrait.</summary>
static class FigureStep
{
    // Portraits are made with all detail, the world's models with less; a beast's smooth back needs the most.
    public const float World = .45f, Small = .3f, Crowd = .2f, Smooth = 1.5f;

    // What is left of a crowd mesh, whose triangles are hardly larger than a pixel; and with how many it is simple enough.
    const float CrowdShare = .4f;
    const int CrowdTriangles = 1000;

    public static int Make(Build build, string tokensFile)
    {
        string art = Path.Combine(build.Source, "art"), folder = Path.Combine(art, "figures");
        build.Once("art/clips", [], () => MakeClips(build), "Art", "Art/Figures");
        int failed = 0;
        foreach (var (kind, make) in (ReadOnlySpan<(string, Action<Build, Recipe, Colours>)>)
            [("people", MakePerson), ("beasts", MakeBeast), ("mounts", MakeBeast), ("weapons", MakeWeapon), ("wings", MakeWings), ("things", MakeThing)])
        {
            string list = Path.Combine(art, kind == "things" ? "props" : "figures", "colours.txt");
            var colours = new Colours(list, Tokens.Read(tokensFile));
            string[] files = Texts(Path.Combine(folder, kind));
            build.Only("art/" + kind, files.Select(file => Path.GetFileNameWithoutExtension(file)));
            foreach (string file in files)
                try
                {
                    var recipe = new Recipe(file);
                    string[] code = kind == "things" ? ["Art", "Art/Figures", "Art/Props"] : ["Art", "Art/Figures"];
                    build.Once($"art/{kind}/{recipe.Name}", [tokensFile, list, .. recipe.Files], () => make(build, recipe, colours), code);
                }
                catch (Exception e) when (e is FormatException or IOException)
                {
                    Console.Error.WriteLine($"{file}: {e.Message}");
                    failed = 1;
                }
        }
        return failed;
    }

    static string[] Texts(string folder) =>
        Directory.Exists(folder) ? [.. Directory.GetFiles(folder, "*.txt").Order(StringComparer.Ordinal)] : [];

    // People share their animation clips; what the right hand holds decides which set.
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
        var person = People.Make(recipe, colours, World);
        var crowd = People.Make(recipe, colours, Crowd, person.Mesh.Colours);
        FigureFiles.Write(build, "people", recipe.Name, person.Mesh, person.Skeleton, [], AnimatorOf(build, recipe), Thin(crowd.Mesh));
        var pose = new Pose(Skeleton.Person);
        pose.Turn("head", -10);
        Portrait(build, recipe, People.Make(recipe, colours, 1).Mesh, pose, new(0, 1.015f, 0), .62f, 6);
    }

    // A figure with a `speed` gets its own animator, which plays the shared clips at other rates.
    static string AnimatorOf(Build build, Recipe recipe)
    {
        var grip = People.GripOf(recipe);
        string usual = "people/" + grip.ToString().ToLowerInvariant();
        if (recipe["speed"].Length == 0)
            return usual;
        build.Write($"animators/people/{recipe.Name}.xml", Animators.ForPeople("clips/" + usual, PersonClips.For(grip), recipe.Number("speed", 0)));
        return "people/" + recipe.Name;
    }

    static void MakeBeast(Build build, Recipe recipe, Colours colours)
    {
        var (figure, beast) = Beasts.Make(recipe, colours, World);
        FigureFiles.Write(build, beast.IsHorse ? "mounts" : "beasts", recipe.Name, figure.Mesh, figure.Skeleton, BeastClips.For(beast), "beasts",
            Thin(Made(Crowd)), Made(Smooth));
        var head = figure.Skeleton.Rest(figure.Skeleton["head"]);
        Portrait(build, recipe, Made(Smooth), new(figure.Skeleton), head + new Vector3(0, .01f, .06f),
            beast.IsHorse ? .85f : .58f, 6);

        MeshBuilder Made(float detail) => Beasts.Make(recipe, colours, detail, figure.Mesh.Colours).Figure.Mesh;
    }

    // Static objects that players gather are modelled like props.
    static void MakeThing(Build build, Recipe recipe, Colours colours)
    {
        var thing = Props.PropShapes.Make(recipe, colours, World);
        FigureFiles.Write(build, "things", recipe.Name, thing, null, [], "");
        Portrait(build, recipe, Props.PropShapes.Make(recipe, colours, 1), null, new(0, .2f, 0), .8f, 30);
    }

    static void MakeWings(Build build, Recipe recipe, Colours colours)
    {
        var wings = Wings.Make(recipe, colours, Small);
        var crowd = Wings.Make(recipe, colours, Crowd, wings.Mesh.Colours);
        FigureFiles.Write(build, "wings", recipe.Name, wings.Mesh, wings.Skeleton, Wings.Clips, "wings", Thin(crowd.Mesh));
    }

    static MeshBuilder Thin(MeshBuilder crowd) => MeshThinner.Thin(crowd, Math.Max((int)(crowd.Triangles * CrowdShare), CrowdTriangles));

    static void MakeWeapon(Build build, Recipe recipe, Colours colours) =>
        FigureFiles.Write(build, "weapons", recipe.Name, Weapons.Make(recipe, colours, Small), null, [], "");

    static void Portrait(Build build, Recipe recipe, MeshBuilder mesh, Pose? pose, Vector3 middle, float high, float pitch)
    {
        const int Pixels = 256;
        var rasterizer = new Rasterizer(Pixels, Pixels, Pixels / high, middle, pitch, -22) { Outline = .0095f };
        rasterizer.Put(mesh, Matrix4x4.Identity, pose?.Skin());
        using var picture = rasterizer.Draw();
        using var data = picture.Encode(SkiaSharp.SKEncodedImageFormat.Png, 100);
        build.Write($"pictures/portraits/{recipe.Name}.png", data.AsSpan());
    }
}
