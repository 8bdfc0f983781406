namespace Engine;

/// <summary>Replaces all objects that are not persistent by those of another file.</summary>
public static class Scenes
{
    static SceneChange? s_running;

    public static string Current { get; private set; } = "";
    public static bool IsLoading => s_running is { Done: false };

    /// <summary>The scene is loaded when the result is `Done`.</summary>
    public static SceneChange Load(string name)
    {
        s_running = new SceneChange(name);
        return s_running;
    }

    internal static void Enter(string name, Template template)
    {
        foreach (var root in SceneObject.Roots.ToArray())
            if (!root.Persistent)
                root.DestroyNow();
        Current = name;
        template.CloneAll();
    }

    internal static void Reset()
    {
        Current = "";
        s_running = null;
    }
}

/// <summary>A scene that is being loaded.</summary>
public sealed class SceneChange : IPending
{
    readonly string _name;
    bool _hold;
    Template? _read;

    internal SceneChange(string name)
    {
        _name = name;
        Read();
    }

    /// <summary>0 to 0.9 while it is read, 1 when it is active.</summary>
    public float Progress { get; private set; }
    public bool Done { get; private set; }

    /// <summary>Delays activating a scene that has been read.</summary>
    public bool Hold
    {
        get => _hold;
        set
        {
            _hold = value;
            if (!value && _read is not null)
                MainThread.Post(Change);
        }
    }

    async void Read()
    {
        _read = await Assets.LoadAsync<Template>(_name);
        Progress = 0.9f;
        if (_read is null)
            Done = true;
        else if (!Hold)
            MainThread.Post(Change);
    }

    void Change()
    {
        if (Done || Hold)
            return;
        Scenes.Enter(_name, _read!);
        Progress = 1;
        Done = true;
    }
}
