namespace Willowgate;

/// Files of sounds that the server has. Each is fetched once, when it is first to be heard.
static class SoundFiles
{
    /// Servers name every sound so; its real format is told by its content.
    const string Ending = ".mp3", Local = "file://";

    static string PlaceOf(string name) => Path.Combine(Files.Data, "Sound", name + Ending);

    /// Empty when it is not here and the server is not known yet.
    public static string AddressOf(string name) => Files.Exists(PlaceOf(name)) ? Local + PlaceOf(name)
        : Define.AssetBundleUrl.Length > 0 ? HotPatchManager.instance.LooseUrl("Sound", name + Ending) : "";

    public static bool IsAddress(string path) => path.Contains("://", StringComparison.Ordinal);

    /// Null when it is unavailable, or is no sound.
    public static async Task<Asset?> Load(string address)
    {
        string name = Path.GetFileNameWithoutExtension(address), file = PlaceOf(name);
        if (!address.StartsWith(Local, StringComparison.Ordinal) && (!Fetch.IsSafeName(name) || !await Fetch.To(file, address)))
            return null;
        var sound = await System.Threading.Tasks.Task.Run(() => Files.Read(file) is { } bytes ? Sound.FromBytes(bytes) : null);
        if (sound is null)
            Files.Delete(file);
        return sound;
    }

    /// Deletes what has changed on the server since it was fetched: it comes again when next heard.
    public static Task DeleteOutdated()
    {
        var known = ResourcePathHelper.All;
        return System.Threading.Tasks.Task.Run(() =>
        {
            foreach (var sound in known)
                if (sound.Digest.Length > 0 && Fetch.Digest(PlaceOf(sound.File)) is { } digest && digest != sound.Digest)
                    Files.Delete(PlaceOf(sound.File));
        });
    }
}
