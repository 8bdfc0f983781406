namespace Willowgate.ContentBuilder.Art;

/// Makes what the game shows and plays from the lists in `content/art`.
static class ArtStep
{
    public static int Run(Build build)
    {
        string words = List("tokens.txt"), called = List("names.txt"), icons = List("icons.txt"), sounds = List("sounds.txt");
        int failed = Figures.FigureStep.Make(build, words);
        string[] portraits = Directory.GetFiles(Path.Combine(build.Target, "pictures", "portraits"), "*.png");
        Array.Sort(portraits, StringComparer.Ordinal);
        try
        {
            var names = new Names(called);
            build.Once("art/pictures", [words, called, icons, .. portraits], () => Pictures.Make(build, Tokens.Read(words), names, icons, portraits));
            build.Once("art/sounds", [called, sounds], () => Sounds.SoundStep.Make(build, sounds, names));
            build.Once("art/names", [called], () => names.References(build));
            Backdrops.BackdropStep.Make(build, words, names, called);
        }
        catch (FormatException e)
        {
            Console.Error.WriteLine(e.Message);
            failed = 1;
        }
        return failed;

        string List(string name) => Path.Combine(build.Source, "art", name);
    }
}
