namespace Willowgate;

/// <summary>Downloads map pictures, resumably, into a folder named after the map. Requests for one that
/// is under way share its download.</summary>
public sealed class MapDownLoadManager : SingleInstance<MapDownLoadManager>
{
    /// <summary>By target file: two maps may share an address.</summary>
    readonly Dictionary<string, Task<bool>> _running = [];

    static string SaveUrl => Files.Data;

    /// <summary>`got` is called with the picture, the map, the file's path and its name; `failed` when there is no picture.</summary>
    public async void LoadSprite(string url, string map, string image, Action<Texture, string, string, string> got, Action? failed = null)
    {
        if (Files.Inside(SaveUrl, $"{map}/{image}") is not { } file)
        {
            failed?.Invoke();
            return;
        }
        if (!_running.TryGetValue(file, out var running) || running is { IsCompleted: true, Result: false })
            _running[file] = running = Download(url, file);
        bool came = await running;
        if (_running.GetValueOrDefault(file) == running)
            _running.Remove(file);
        if (came && await Task.Run(() => Files.Read(file) is { } bytes ? Texture.FromBytes(bytes) : null) is { } picture)
            got(picture, map, file, Path.GetFileName(file));
        else
        {
            if (came)
                Files.Delete(file);
            failed?.Invoke();
        }
    }

    static async Task<bool> Download(string url, string file) => (await Http.Download(url, file)).Ok;
}
