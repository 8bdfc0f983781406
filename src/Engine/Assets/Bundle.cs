namespace Engine;

/// <summary>An archive of the same folders as the built content.</summary>
public sealed class Bundle : Handle
{
    Bundle(AssetStore store) => Store = store;

    internal AssetStore Store { get; }

    /// <summary>Null, and a line in the log, when the file is missing or not an archive.</summary>
    public static Bundle? Open(string file)
    {
        try
        {
            var bundle = new Bundle(new ZipStore(file));
            Assets.Open(bundle);
            return bundle;
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"Bundle {Path.GetFileName(file)} cannot be opened: {e.Message}");
            return null;
        }
    }

    public T? Load<T>(string name) where T : Asset => IsAlive ? (T?)Assets.Load(typeof(T), name, Store) : null;

    /// <summary>Reads and decodes on a worker.</summary>
    public Loading<T> LoadAsync<T>(string name) where T : Asset => new(name, Store);

    /// <summary>Closes the bundle; with `dropLoaded` the assets loaded from it are destroyed too.</summary>
    public void Close(bool dropLoaded)
    {
        if (!IsAlive)
            return;
        IsAlive = false;
        Assets.Close(this);
        if (dropLoaded)
            Store.DestroyLoaded();
        Store.Dispose();
    }
}
