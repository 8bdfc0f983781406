namespace Willowgate;

[Window(Band = WindowBand.Dialog)]
public sealed class UIPrivacyPolicy : UIPanelBase<PrivacyPage, UIDataInfoBase>
{
    static TaskCompletionSource<bool>? s_answer;

    /// <summary>True when the player accepts.</summary>
    public static Task<bool> Ask()
    {
        s_answer = new(TaskCreationOptions.RunContinuationsAsynchronously);
        UIManager.instance.OpenUI<UIPrivacyPolicy>();
        return s_answer.Task;
    }

    internal static void Answer(bool accepts)
    {
        UIManager.instance.DelUI<UIPrivacyPolicy>();
        s_answer?.TrySetResult(accepts);
    }
}

/// <summary>The privacy consent, asked before anything is downloaded.</summary>
public sealed class PrivacyPage : UIPanelControl
{
    void OpenStoragePermission() => UIPrivacyPolicy.Answer(true);
    void QuitGame() => UIPrivacyPolicy.Answer(false);
}
