namespace Willowgate.Tests.WholeGame;

static class Pages
{
    /// Opens each window of the main screen in its turn.
    public static void Visit(Driver game, Action look)
    {
        game.Command("task none");
        foreach (var button in FunctionButtons.All.Where(static button => !button.HasOwnComponent && button.IsShown?.Invoke() != false))
        {
            button.OpenWindow();
            game.Wait(1);
            look();
            UIManager.instance.CloseAllUI();
            game.Settle();
        }
    }
}
