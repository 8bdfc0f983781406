namespace Willowgate;

/// The `IStage` that gives start-up and game states access to windows.
public sealed class WindowStage : IStage
{
    public void CloseWindows(bool delete)
    {
        UIManager.instance.CloseAllUI();
        if (delete)
            UIManager.instance.DelAllUI();
    }

    public void Open(string window) => UIManager.instance.OpenUI(window);
    public void Close(string window) => UIManager.instance.CloseUI(window);

    public void Music(int row, bool restart)
    {
        AudioPlayHelper.SetMusicVol(LocallySaveFile.instance.SoundVolume);
        AudioPlayHelper.SetSFXVol(LocallySaveFile.instance.SfxVolume);
        AudioPlayHelper.PlayAudio(row, restart);
    }

    public Task<bool> Ask(string text, string left, string? right = null) => right is null
        ? PendingQuestions.instance.Add(new(HintType.Text | HintType.Center, text, "", left))
        : PendingQuestions.instance.Add(new(HintType.Text | HintType.Both, text, left, right));

    public Task<bool> Confirm(string text, string cancel, string confirm, bool isDestructive = false)
    {
        var type = HintType.Text | HintType.Both | (isDestructive ? HintType.CustomColor : 0);
        return PendingQuestions.instance.Add(new(type, text, cancel, confirm, IsOptional: true));
    }

    public Task AskRestart(string text) => PendingQuestions.instance.Add(new(HintType.Text | HintType.RestartApp, text, "", ""));
}
