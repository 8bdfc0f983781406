/*
 * Runs the art steps one after another; `names` passes through Pictures before its aliases are
 * written, and the returned number comes from the figures alone.
 */
namespace Willowgate.ContentBuilder.Art;

/// <summary>Makes models, pictures and sounds from the lists in `content/art`.</summary>
static class ArtStep
{
    public static int Run(Build build)
    {
        string tokens = Path.Combine(build.Source, "art", "tokens.txt");
        int failed = Figures.FigureStep.Make(build, tokens);
        var names = new Names(FeatureFiles.In(Path.Combine(build.Source, "art", "names")));
        Pictures.Make(build, names);
        Sounds.SoundStep.Make(build);
        Backdrops.BackdropStep.Make(build, tokens);
        names.WriteAliases(build);
        return failed;
    }
}
