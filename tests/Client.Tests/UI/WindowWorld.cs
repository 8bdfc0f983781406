namespace Willowgate.Tests.UI;

/// <summary>A headless game with its built templates and no windows yet.</summary>
public abstract class WindowWorld(int width = 1920, int height = 1080) : ClientTest(width, height)
{
    protected static UIManager Windows => UIManager.instance;

    /// <summary>Timed tasks go with the fixed steps, as they do in the game.</summary>
    protected static void Pass(double seconds)
    {
        for (int i = 0; i < Math.Round(seconds * 50); i++)
        {
            App.Step(0.02);
            TimeTaskManager.instance.Update();
        }
    }

    /// <summary>All text that a window or a widget shows.</summary>
    protected static string Read(SceneObject of)
    {
        var labels = new List<Label>();
        of.AllBelow(labels, inactive: false);
        return string.Join("|", labels.Where(static label => label.Text.Length > 0).Select(static label => label.Text));
    }
}
