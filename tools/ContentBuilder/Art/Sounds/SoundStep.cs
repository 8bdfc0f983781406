namespace Willowgate.ContentBuilder.Art.Sounds;

static class SoundStep
{
    public static void Make(Build build, string list)
    {
        foreach (var (name, (samples, rate)) in new SoundList(list).Sounds)
            build.Write($"sounds/{name}.qoa", Qoa.Encode(samples, rate));
    }
}
