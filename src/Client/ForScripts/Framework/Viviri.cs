namespace Willowgate;

/// <summary>The root of persistent objects, and shortcuts for files.</summary>
public static partial class Viviri
{
    public const string Name = "$viviri$runtime$";
    public const string DontDestroy = "$viviri$global$";
    public const string Totem = "$totem$", Soldier = "$soldier$", Magic = "$magic$", Singleton = "$singleton$";

    public static SessionTotem Session => SessionTotem.Instance;
    public static GuideTotem Guide => GuideTotem.Instance;

    /// <summary>While the loader changes the scene, the connectors' packets wait.</summary>
    public static bool IsSceneLoading { get; set; }

    public static SceneObject Runtime => GetContainer(Name);
    public static SceneObject TotemRuntime => GetContainer($"{Name}/{Totem}");
    public static SceneObject SoldierRuntime => GetContainer($"{Name}/{Soldier}");
    public static SceneObject MagicRuntime => GetContainer($"{Name}/{Magic}");
    public static SceneObject SingletonRuntime => GetContainer($"{Name}/{Singleton}");
    public static SceneObject DontDestroyRuntime => GetContainer(DontDestroy);

    /// <summary>The object at a path; missing objects are created and survive scene changes.</summary>
    public static SceneObject GetContainer(string path)
    {
        if (SceneObject.Find(path) is { } found)
            return found;
        SceneObject? at = null;
        foreach (string part in path.Split('/'))
            at = (at is null ? SceneObject.Find(part) : at.Child(part)) ?? new SceneObject(part, at) { Persistent = at is null };
        return at!;
    }

    /// <summary>Writes the file atomically.</summary>
    public static Task SaveFile(byte[] bytes, string path) => Files.WriteAsync(path, bytes);

    /// <summary>Null when the file is missing or cannot be read.</summary>
    public static async void LoadFile(string path, Action<byte[]?>? done) => done?.Invoke(await Files.ReadAsync(path));

    /// <summary>Saves the image's current pixels; only encoding and writing happen on a worker.</summary>
    public static Task SaveImage(Texture texture, string path)
    {
        var snapshot = new Texture(texture.Width, texture.Height);
        snapshot.SetPixels(texture.Pixels());
        return Task.Run(() => Files.WriteAsync(path, snapshot.ToJpeg(75)));
    }

    /// <summary>Null when the image is missing or cannot be decoded.</summary>
    public static async void LoadImage(string path, Action<Texture?>? done)
    {
        byte[]? bytes = await Files.ReadAsync(path);
        done?.Invoke(bytes is null ? null : await Task.Run(() => Texture.FromBytes(bytes)));
    }
}

/// <summary>Delays in real time that belong to an object; hiding or destroying it cancels them.</summary>
[Scripted]
public static class DelayHelper
{
    sealed class Delays : Component;

    /// <summary>Runs immediately when there is no delay.</summary>
    public static void DelayDo(SceneObject? owner, float seconds, Action? action)
    {
        if (owner.Live() is null || action is null)
            return;
        if (seconds > 0)
            owner!.GetOrAdd<Delays>().Run(CallAfter(Wait.Real(seconds), action));
        else
            action();
    }

    public static void DelayMsDo(SceneObject? owner, float milliseconds, Action? action) => DelayDo(owner, milliseconds / 1000, action);

    /// <summary>Runs after the current frame has been drawn.</summary>
    public static void NextFrameDo(SceneObject? owner, Action? action) => AfterFrameDo(owner, 1, action);

    /// <summary>When so many frames have been drawn, the present one included; at once for none.</summary>
    public static void AfterFrameDo(SceneObject? owner, int frames, Action? action)
    {
        if (owner.Live() is not null && action is not null)
            owner!.GetOrAdd<Delays>().Run(CallAfter(Wait.EndOfFrame, action, frames));
    }

    static System.Collections.IEnumerator CallAfter(Wait wait, Action action, int times = 1)
    {
        for (int i = 0; i < times; i++)
            yield return wait;
        action();
    }
}
