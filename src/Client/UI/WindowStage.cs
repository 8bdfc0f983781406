namespace Willowgate;

/// <summary>The `IStage` that gives start-up and game states access to windows.</summary>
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
    public void ReadAhead(string window) => UnitTemplates.ReadAhead(ResourceType.UIRes, window);

    public void Music(int row, bool restart)
    {
        AudioPlayHelper.SetMusicVol(LocallySaveFile.instance.SoundVolume);
        AudioPlayHelper.SetSFXVol(LocallySaveFile.instance.SfxVolume);
        AudioPlayHelper.PlayAudio(row, restart);
    }

    public Task<bool> Ask(string text, string left, string? right = null) => Ask(text, left, right, default);

    public Task<bool> Ask(string text, string left, string? right, CancellationToken answered) =>
        PendingQuestions.instance.Add(right is null
        ? new(HintType.Text | HintType.Center, text, "", left) { Answered = answered }
        : new(HintType.Text | HintType.Both, text, left, right) { Answered = answered });

    public Task<bool> Confirm(string text, string? cancel = null, string? confirm = null, bool isDestructive = false,
        bool confirmsLeft = false,
        bool hasCross = false, int seconds = 0)
    {
        var type = HintType.Text | (cancel?.Length == 0 ? HintType.Center | HintType.Exit : HintType.Both)
            | (isDestructive ? HintType.CustomColor : 0) | (hasCross ? HintType.Exit : 0);
        return PendingQuestions.instance.Add(new(type, text, cancel ?? UIHelper.GetCancalWord(), confirm ?? UIHelper.GetOkWord())
        {
            IsOptional = true,
            Waits = seconds > 0,
            IsYesLeft = confirmsLeft,
            End = seconds > 0 ? Clock.Time + seconds : double.PositiveInfinity,
        });
    }

    public Task AskRestart(string text) => PendingQuestions.instance.Add(new(HintType.Text | HintType.RestartApp, text, "", ""));
}
