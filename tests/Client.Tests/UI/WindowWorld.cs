using System.Reflection;

namespace Willowgate.Tests.UI;

/// A headless game with its built templates and no windows yet. Errors that a test does not take out of the list fail it.
public abstract class WindowWorld : IDisposable
{
    protected List<string> Errors { get; } = [];

    protected static UIManager Windows => UIManager.instance;

    protected WindowWorld(int width = 1920, int height = 1080)
    {
        App.Start(new() { Headless = true, Width = width, Height = height, Assemblies = [typeof(UIManager).Assembly, Assembly.GetExecutingAssembly()] });
        Log.Written += Note;
    }

    void Note(LogKind kind, string text, string stack)
    {
        if (kind is LogKind.Error or LogKind.Exception)
            Errors.Add(text);
    }

    /// Timed tasks go with the fixed steps, as they do in the game.
    protected static void Pass(double seconds)
    {
        for (int i = 0; i < Math.Round(seconds * 50); i++)
        {
            App.Step(0.02);
            TimeTaskManager.instance.Update();
        }
    }

    /// All that a window or a widget shows in letters.
    protected static string Read(SceneObject of)
    {
        var labels = new List<Label>();
        of.AllBelow(labels, inactive: false);
        return string.Join("|", labels.Where(static label => label.Text.Length > 0).Select(static label => label.Text));
    }

    public void Dispose()
    {
        Log.Written -= Note;
        App.Reset();
        Windows.Destroy();
        TimeTaskManager.instance.Release();
        UIEventManager.instance.RemoveAll();
        GC.SuppressFinalize(this);
        Assert.Empty(Errors);
    }
}
