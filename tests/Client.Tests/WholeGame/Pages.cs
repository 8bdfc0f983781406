namespace Willowgate.Tests.WholeGame;

static class Pages
{
    /// <summary>Opens each window of the main screen in its turn.</summary>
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
