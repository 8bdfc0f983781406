namespace Willowgate.ContentBuilder.Art;

/// Makes what the game shows and plays from the lists in `content/art`.
static class ArtStep
{
    public static int Run(Build build)
    {
        string lists = Path.Combine(build.Source, "art");
        string words = Path.Combine(lists, "tokens.txt");
        build.Once("art/pictures", [words, Path.Combine(lists, "icons.txt")], () => Pictures.Make(build, Tokens.Read(words)));
        return Figures.FigureStep.Make(build, words);
    }
}
