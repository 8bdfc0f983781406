namespace Willowgate;

/// Gives start-up and game states their windows.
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

    public Task<bool> Ask(string text, string left, string? right = null)
    {
        var answer = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        var hint = UIManager.instance.OpenUI<UICommonHint>();
        if (right is null)
            hint.SetHint(HintType.Text | HintType.Center, text, left, () => Answer(true));
        else
            hint.SetHint(HintType.Text | HintType.Both, text, left, () => Answer(false), right, () => Answer(true));
        return answer.Task;

        void Answer(bool agreed)
        {
            UIManager.instance.CloseUI<UICommonHint>();
            answer.TrySetResult(agreed);
        }
    }
}
