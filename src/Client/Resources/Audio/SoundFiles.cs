namespace Willowgate;

/// <summary>Sound files on the server. Each is downloaded once, when it is first played.</summary>
static class SoundFiles
{
    /// <summary>Servers give every sound this extension; the real format is detected from the content.</summary>
    const string Extension = ".mp3", Local = "file://";

    static string PlaceOf(string name) => Path.Combine(Files.Data, "Sound", name + Extension);

    /// <summary>Empty when there is no local copy and the server is not known yet.</summary>
    public static string AddressOf(string name) => Files.Exists(PlaceOf(name)) ? Local + PlaceOf(name)
        : Define.AssetBundleUrl.Length > 0 ? HotPatchManager.instance.LooseUrl("Sound", name + Extension) : "";

    public static bool IsAddress(string path) => path.Contains("://", StringComparison.Ordinal);

    /// <summary>Null when it is unavailable, or is not a sound file.</summary>
    public static async Task<Asset?> Load(string address)
    {
        string name = Path.GetFileNameWithoutExtension(address), file = PlaceOf(name);
        if (!address.StartsWith(Local, StringComparison.Ordinal) && (!Fetch.IsSafeName(name) || !await Fetch.To(file, address)))
            return null;
        var sound = await Task.Run(() => Files.Read(file) is { } bytes ? Sound.FromBytes(bytes) : null);
        if (sound is null)
            Files.Delete(file);
        return sound;
    }

    /// <summary>Deletes files that have changed on the server; they are downloaded again when next played.</summary>
    public static Task DeleteOutdated()
    {
        var known = ResourcePathHelper.All;
        return Task.Run(() =>
        {
            foreach (var sound in known)
                if (sound.Digest.Length > 0 && Fetch.Digest(PlaceOf(sound.File)) is { } digest && digest != sound.Digest)
                    Files.Delete(PlaceOf(sound.File));
        });
    }
}
