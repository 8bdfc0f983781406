namespace Willowgate.ContentBuilder.Art.Sounds;

/// <summary>Synthesises the lists of `content/art/sounds`, each by itself: a feature's new cue does not render the music again.</summary>
static class SoundStep
{
    public static void Make(Build build)
    {
        string[] lists = FeatureFiles.In(Path.Combine(build.Source, "art", "sounds"));
        var names = new UniqueKeys();
        foreach (var line in FeatureFiles.Lines(lists))
            if (line.Text.Split([' ', ':']) is ["cue" or "tune", var name, ..])
                names.Add($"sound '{name}'", line);

        build.Only("art/sounds", lists.Select(list => Path.GetFileNameWithoutExtension(list)));
        foreach (string list in lists)
            build.Once($"art/sounds/{Path.GetFileNameWithoutExtension(list)}", [list], () => Write(build, list), "Art/Sounds");
    }

    static void Write(Build build, string list)
    {
        foreach (var (name, sound) in new SoundList(list).Sounds)
            build.Write($"sounds/{name}.qoa", Qoa.Encode(sound.Samples, sound.Rate));
    }
}
