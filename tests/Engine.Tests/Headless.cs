using System.Reflection;

[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Engine.Tests;

/// <summary>A world without a window, whose clock the test moves. Errors that a test does not expect fail it.</summary>
public abstract class Headless : IDisposable
{
    protected List<string> Errors { get; } = [];

    /// <summary>This test's own data folder.</summary>
    protected string Folder { get; } = Directory.CreateTempSubdirectory("willowgate").FullName;

    protected Headless()
    {
        App.Start(new()
        {
            Headless = true,
            Width = 1920,
            Height = 1080,
            DataFolder = Folder,
            Assemblies = [Assembly.GetExecutingAssembly()],
        });
        Log.Written += Note;
    }

    void Note(LogKind kind, string text, string stack)
    {
        if (kind is LogKind.Error or LogKind.Exception)
            Errors.Add(text);
    }

    protected static void Steps(double seconds)
    {
        for (int i = 0; i < Math.Round(seconds * 60); i++)
            App.Step();
    }

    public void Dispose()
    {
        Log.Written -= Note;
        App.Reset();
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
        Assert.Empty(Errors);
    }
}
