namespace Willowgate.Gallery;

/// <summary>Draws scenes to files, with a manual clock, so that equal scenes make equal pictures. The files show what OpenGL draws; the software rasteriser's
/// picture of the same moment must look alike.</summary>
sealed class Shoot
{
    /// <summary>Squares of so many pixels are compared by their mean colour, to tolerate slightly different edges.</summary>
    const int Square = 8, MostDifference = 24;

    readonly GlRenderer _renderer = (GlRenderer)Platform.Renderer;
    readonly WindowCoverage _windows = new();
    readonly string _folder;
    readonly Dictionary<bool, byte[]> _empty = [];
    ClientHost? _host;

    public Shoot(string folder)
    {
        _folder = Path.GetFullPath(folder);
        Directory.CreateDirectory(_folder);
    }

    /// <summary>True when every scene has come out as a picture. A partial run leaves the summary to `WholeGallery`.</summary>
    public bool All(IReadOnlyList<Scene> scenes, bool isShare)
    {
        int failed = Scene.Report(scenes, Draw);
        Console.WriteLine(isShare ? string.Join(' ', [WholeGallery.Unseen, .. _windows.Unseen]) : $"{scenes.Count - failed} passed, {failed} failed");
        return failed == 0;
    }

    /// <summary>The scene's error, or "".</summary>
    string Draw(Scene scene)
    {
        if (!_empty.TryGetValue(scene.World, out byte[]? empty))
        {
            var nothing = new Scene($"empty-{Environment.ProcessId}", 0, scene.World, null);
            _empty[scene.World] = empty = Picture(nothing);
            Scene.End(_host);
            File.Delete(FileOf(nothing));
        }
        byte[] picture = Picture(scene);
        _windows.NoteOpenWindows();
        string otherwise = scene.ComparesPainting || !scene.IsPlayed ? SoftwareDifference(scene) : "";
        string[] colours = scene.IsPlayed ? [.. ColourCheck.Faults(Pixels(FileOf(scene))).Distinct()] : [];
        if (Scene.End(_host, [.. colours, .. LayoutCheck.Faults()]) is { Length: > 0 } errors)
            return errors;
        return picture.AsSpan().SequenceEqual(empty) ? "it shows nothing" : otherwise;
    }

    /// <summary>Where the software rasteriser's picture differs, or "".</summary>
    string SoftwareDifference(Scene scene)
    {
        if (Camera.Main is null)
            return "";
        string file = FileOf(scene, ".painted");
        _renderer.PaintsFigures = true;
        // The second of two equal frames copies the ground.
        App.Step(0);
        Screen.Capture(file);
        App.Step(0);
        byte[] drawn = Pixels(FileOf(scene)), painted = Pixels(file);
        for (int y = 0; y + Square <= Screen.Height; y += Square)
            for (int x = 0; x + Square <= Screen.Width; x += Square)
                if (Difference(drawn, painted, x, y) > MostDifference)
                    return $"without a card it looks otherwise at {x}, {y}: see {file}";
        File.Delete(file);
        return "";
    }

    static byte[] Pixels(string file) => Texture.FromBytes(File.ReadAllBytes(file))!.Pixels();

    static int Difference(byte[] one, byte[] other, int left, int top)
    {
        Span<int> sums = stackalloc int[4];
        for (int y = top; y < top + Square; y++)
            for (int at = (y * Screen.Width + left) * 4, end = at + Square * 4; at < end; at++)
                sums[at % 4] += one[at] - other[at];
        return Math.Max(Math.Abs(sums[0]), Math.Max(Math.Abs(sums[1]), Math.Abs(sums[2]))) / (Square * Square);
    }

    string FileOf(Scene scene, string kind = "") => Path.Combine(_folder, $"{scene.Name.Replace('/', '-')}{kind}.png");

    byte[] Picture(Scene scene)
    {
        _renderer.PaintsFigures = false;
        string file = FileOf(scene);
        File.Delete(file);
        _host = scene.Play();
        Screen.Drawn = true;
        // The renderer learns from one frame where the next has figures, whose edges it smooths.
        App.Step();
        Screen.Capture(file);
        App.Step(0);
        return File.Exists(file) ? File.ReadAllBytes(file) : [];
    }
}
