namespace Willowgate.ContentBuilder.Art;

/// Makes what the game shows and plays from the lists in `content/art`.
static class ArtStep
{
    public static int Run(Build build)
    {
        string words = List("tokens.txt"), sounds = List("sounds.txt");
        build.Once("art/pictures", [words, List("icons.txt")], () => Pictures.Make(build, Tokens.Read(words)));
        build.Once("art/sounds", [sounds], () => Sounds.SoundStep.Make(build, sounds));
        return Figures.FigureStep.Make(build, words);

        string List(string name) => Path.Combine(build.Source, "art", name);
    }
}
