namespace Willowgate.ContentBuilder.Art.Sounds;

static class SoundStep
{
    /// Writes each sound under its own name and under those that ask for it.
    public static void Make(Build build, string list, Names names)
    {
        var files = new SoundList(list).Sounds.ToDictionary(sound => sound.Key, sound => Qoa.Encode(sound.Value.Samples, sound.Value.Rate));
        foreach (var (name, bytes) in files)
            build.Write($"sounds/{name}.qoa", bytes);
        names.Serve("sound", line =>
        {
            if (files.TryGetValue(line.By, out byte[]? bytes))
                build.Write($"sounds/{line.Name}.qoa", bytes);
            return bytes is not null;
        });
    }
}
