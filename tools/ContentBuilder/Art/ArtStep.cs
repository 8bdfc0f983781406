namespace Willowgate.ContentBuilder.Art;

/// Makes what the game shows and plays from the lists in `content/art`.
static class ArtStep
{
    public static int Run(Build build)
    {
        string words = List("tokens.txt"), called = List("names.txt"), icons = List("icons.txt"), sounds = List("sounds.txt");
        int failed = Figures.FigureStep.Make(build, words);
        string folder = Path.Combine(build.Target, "pictures", "portraits");
        string[] portraits = [.. Directory.GetFiles(folder, "*.png").Order(StringComparer.Ordinal)];
        var names = new Names(called);
        var missing = new List<string>();
        build.Once("art/pictures", [words, called, icons, .. portraits],
            () => missing.AddRange(Pictures.Make(build, Tokens.Read(words), names, icons, portraits)));
        build.Once("art/sounds", [called, sounds], () => missing.AddRange(Sounds.SoundStep.Make(build, sounds, names)));
        names.Templates(build);
        foreach (string name in missing)
            Console.Error.WriteLine($"{called}: there is no {name}");
        Backdrops.BackdropStep.Make(build, words);
        return missing.Count == 0 ? failed : 1;

        string List(string name) => Path.Combine(build.Source, "art", name);
    }
}
