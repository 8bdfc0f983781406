namespace Willowgate.ContentBuilder.Art.Sounds;

static class SoundStep
{
    /// Writes each sound under its own name and under those that ask for it.
    public static IEnumerable<string> Make(Build build, string list, Names names)
    {
        var files = new SoundList(list).Sounds.ToDictionary(sound => sound.Key, sound => Qoa.Encode(sound.Value.Samples, sound.Value.Rate));
        foreach (var (name, bytes) in files)
            build.Write($"sounds/{name}.qoa", bytes);
        foreach (var line in names.Of("sound"))
            if (files.TryGetValue(line.By, out byte[]? bytes))
                build.Write($"sounds/{line.Name}.qoa", bytes);
            else
                yield return $"sound {line.By} for {line.Name}";
    }
}
