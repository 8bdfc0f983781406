using System.Reflection;

namespace Willowgate.Gallery;

/// Opens the windows of a running game one after the other.
static class GameWindows
{
    const int ShownFrames = 8;

    /// These belong to the way into the world, and act on the login when they open or close.
    static readonly Type[] s_beforeWorld =
    [
        typeof(UILogin), typeof(UIRecentServer), typeof(UIChoiceServer), typeof(UIChoiceRole), typeof(UICreateRole), typeof(UIGameStartTip),
    ];

    /// All but those that open by themselves and stay, such as the main screen and the tips.
    public static IEnumerable<string> Names =>
        from type in typeof(UIManager).Assembly.GetTypes().Except(s_beforeWorld)
        where !type.IsAbstract && type.GetCustomAttribute<WindowAttribute>() is { Keep: false }
        orderby type.Name
        select type.Name;

    /// Opens the window, shows it for a moment and closes it. Returns the milliseconds of its slowest frame; the first includes the opening.
    public static double Visit(Driver game, string name, Action? whileOpen = null)
    {
        double opening = Bench.Once(() => UIManager.instance.OpenUI(name)), slowest = 0;
        for (int frame = 0; frame < ShownFrames; frame++)
        {
            game.Step();
            slowest = Math.Max(slowest, game.LastFrame.Milliseconds + (frame == 0 ? opening : 0));
        }
        whileOpen?.Invoke();
        UIManager.instance.CloseAllUI();
        game.Step();
        return slowest;
    }
}
