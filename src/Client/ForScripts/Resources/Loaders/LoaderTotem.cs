using System.Collections;

namespace Willowgate;

/// <summary>Loads built-in assets by path and caches them until `ClearCaches`. A failed load gives null.</summary>
public sealed class AssetTotem : SingletonTotemBehaviour<AssetTotem>
{
    AssetLoader Loader => field ??= new(this);

    public T? Load<T>(string path) where T : Asset => Loader.Load<T>(path, null);
    public void Load_Async<T>(string path, Action<T?> callback) where T : Asset => Loader.Enqueue(path, callback, null);
    public void LoadList_Async<T>(IReadOnlyList<string> paths, Action<List<T?>> callback) where T : Asset =>
        Loader.Enqueue(paths, callback, null);
    public void ClearCaches() => Loader.Clear();
}

/// <summary>Like `AssetTotem`, but also from a bundle; also loads scenes, with progress.</summary>
[Scripted]
public sealed class LoaderTotem : SingletonTotemBehaviour<LoaderTotem>
{
    /// <summary>The progress of a scene that has been read and is held back.</summary>
    const float ReadProgress = 0.9f;

    public static bool IsSceneLoading => Viviri.IsSceneLoading;

    AssetLoader Loader => field ??= new(this);

    public T? Load<T>(string path, Bundle? bundle = null) where T : Asset => Loader.Load<T>(path, bundle);
    public void Load_Async<T>(string path, Action<T?> callback, Bundle? bundle = null) where T : Asset =>
        Loader.Enqueue(path, callback, bundle);

    public void LoadList_Async<T>(IReadOnlyList<string> paths, Action<List<T?>> callback, Bundle? bundle = null) where T : Asset =>
        Loader.Enqueue(paths, callback, bundle);

    public void ClearCaches() => Loader.Clear();

    /// <summary>Never yields a sheet: use `CsvSheet.LoadCsv`.</summary>
    public CsvSheet? LoadCsv(string path) => null;

    /// <summary>`progress` gets 0 to 100, one step a frame; the old scene stays until then. A missing scene never reaches 100.</summary>
    public void LoadScene(string name, Action<int>? progress = null)
    {
        if (IsSceneLoading)
        {
            Viviri.LogWarning("debug", $"repeated loading scene:{name}");
            return;
        }
        Viviri.IsSceneLoading = true;
        Run(ChangeScene(Scenes.Load(name), progress));
    }

    static IEnumerator ChangeScene(SceneChange change, Action<int>? progress)
    {
        change.Hold = progress is not null;
        AssetLoader.Notify(progress, 0);
        // A scene change that finishes while it is held has failed, and the engine has logged why.
        for (int shown = 0; progress is not null && shown < 100 && !change.Done;)
        {
            yield return Wait.Frame;
            if (!change.Done && (change.Progress >= ReadProgress || shown < (int)(change.Progress * 100)))
                AssetLoader.Notify(progress, ++shown);
        }
        if (change.Hold)
            change.Hold = false;
        yield return change;
        Viviri.IsSceneLoading = false;
        Assets.ReleaseUnused();
    }
}

public static partial class Viviri
{
    public static LoaderTotem Loader => LoaderTotem.Instance;
    public static AudioTotem Sound => AudioTotem.Instance;
}
