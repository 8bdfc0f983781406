namespace Willowgate;

/// <summary>What a page asks the server to be able to show it.</summary>
public static class PageQuestions
{
    /// <summary>Asks now, and again after each restored connection for as long as the component is shown. For `OnEnabled`.</summary>
    public static void AskWhileShown(this Component page, Action ask)
    {
        page.Listen(UIEventEnum.Reconnected, ask);
        ask();
    }
}
