namespace Willowgate;

/// Sounds by their names: from the installed game, or fetched once from the server.
static class SoundFiles
{
    const string Ending = ".qoa";

    /// What is there or on its way; whoever asks meanwhile waits for the same.
    static readonly Dictionary<string, Task<Sound?>> s_all = [];

    static string PlaceOf(string name) => Path.Combine(Files.Data, "Sound", name + Ending);

    /// Null when it cannot be had; the next who asks tries anew.
    public static async Task<Sound?> Load(string name)
    {
        if (s_all.TryGetValue(name, out var known) && (!known.IsCompletedSuccessfully || known.Result is { Ready: true }))
            return await known;
        var coming = s_all[name] = Find(name);
        var sound = await coming;
        if (sound is null && s_all.GetValueOrDefault(name) == coming)
            s_all.Remove(name);
        return sound;
    }

    static async Task<Sound?> Find(string name)
    {
        if (Assets.Has<Sound>(name) || !HotPatchManager.IsInstalled)
            return await Assets.LoadAsync<Sound>(name);
        if (!Fetch.IsPlain(name))
            return null;
        string file = PlaceOf(name);
        if (!Files.Exists(file) && !await Fetch.To(file, HotPatchManager.instance.SoundUrl(name + Ending)))
            return null;
        var sound = await System.Threading.Tasks.Task.Run(() => Files.Read(file) is { } bytes ? Sound.FromBytes(bytes) : null);
        if (sound is null)
            Files.Delete(file);
        return sound;
    }
}
