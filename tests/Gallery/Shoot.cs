namespace Willowgate.Gallery;

/// Draws scenes to files, with the clock moved by hand, so that equal scenes make equal pictures.
sealed class Shoot : IDisposable
{
    readonly string _folder;
    readonly List<string> _errors = [];
    readonly Dictionary<bool, byte[]> _empty = [];

    public Shoot(string folder)
    {
        _folder = Path.GetFullPath(folder);
        Directory.CreateDirectory(_folder);
        Log.Written += Note;
    }

    public void Dispose() => Log.Written -= Note;

    /// True when every scene has come out as a picture.
    public bool All(IReadOnlyList<Scene> scenes)
    {
        int failed = 0;
        foreach (var scene in scenes)
        {
            string fault = Draw(scene);
            if (fault != "")
                failed++;
            Console.WriteLine(fault == "" ? $"ok     {scene.Name}" : $"FAILED {scene.Name}: {fault}");
        }
        Console.WriteLine($"{scenes.Count - failed} passed, {failed} failed");
        return failed == 0;
    }

    /// What is wrong with it, or "".
    string Draw(Scene scene)
    {
        if (!_empty.TryGetValue(scene.World, out byte[]? empty))
        {
            _empty[scene.World] = empty = Picture(new("empty", 0, scene.World, _ => { }));
            File.Delete(Path.Combine(_folder, "empty.png"));
        }
        byte[] picture = Picture(scene);
        if (_errors.Count > 0)
            return string.Join("; ", _errors);
        return picture.AsSpan().SequenceEqual(empty) ? "it shows nothing" : "";
    }

    byte[] Picture(Scene scene)
    {
        App.Reset();
        _errors.Clear();
        Maths.Seed(1);
        string file = Path.Combine(_folder, $"{scene.Name.Replace('/', '-')}.png");
        File.Delete(file);
        try
        {
            scene.Build(Stage.Build(scene.World));
        }
        catch (Exception e)
        {
            // Whatever a scene throws is its fault to show.
            Log.Exception(e);
        }
        Screen.Drawn = false;
        for (int i = 0; i < scene.Seconds * 60; i++)
        {
            App.Step();
            // Files are read and pictures decoded by others.
            Thread.Sleep(1);
        }
        Screen.Drawn = true;
        Screen.Capture(file);
        App.Step();
        return File.Exists(file) ? File.ReadAllBytes(file) : [];
    }

    void Note(LogKind kind, string text, string stack)
    {
        if (kind is LogKind.Error or LogKind.Exception)
            lock (_errors)
                _errors.Add(kind is LogKind.Exception ? stack : text);
    }
}
