namespace Willowgate;

/// <summary>What start-up and the game states need of windows and sound.</summary>
public interface IStage
{
    static IStage Current { get; set; } = new LoggedStage();

    /// <summary>Hides all windows, or removes them.</summary>
    void CloseWindows(bool delete);

    void Open(string window);
    void Close(string window);

    /// <summary>Has a worker read a window that will open soon.</summary>
    void ReadAhead(string window) { }

    /// <summary>Plays a row of the music table and sets both volumes as saved. Without `restart`
    /// music that already plays goes on.</summary>
    void Music(int row, bool restart);

    /// <summary>A question with one or two buttons that must be answered: when its dialog is closed or reused, it is shown again. True when
    /// the right button, or the only one, was pressed.</summary>
    Task<bool> Ask(string text, string left, string? right = null);

    /// <summary>The question goes when `answered` is cancelled, because events have answered it; the result is false then.</summary>
    Task<bool> Ask(string text, string left, string? right, CancellationToken answered) => Ask(text, left, right);

    /// <summary>A question that may go unanswered: false on "cancel", and also when its dialog is closed or reused. The buttons say
    /// "cancel" and "OK" unless told otherwise; with an empty `cancel` there is a cross in its place. With `isDestructive` the confirming
    /// button has the danger colour. With `seconds` the game asks, not the player: the question waits until the dialog is free, and ends
    /// with false after that time or when the game asks anew.</summary>
    Task<bool> Confirm(string text, string? cancel = null, string? confirm = null, bool isDestructive = false, bool confirmsLeft = false,
        bool hasCross = false, int seconds = 0) => Ask(text, cancel ?? "", confirm);

    /// <summary>Like `Ask`, with the restart button, which is locked for the first seconds.</summary>
    Task AskRestart(string text) => Ask(text, Helpers.Language(70001));
}

/// <summary>Used where there are no windows: logs each call and presses the right button.</summary>
public sealed class LoggedStage : IStage
{
    public void CloseWindows(bool delete) => Log.Info(delete ? "Windows removed" : "Windows closed");
    public void Open(string window) => Log.Info($"{window} opened");
    public void Close(string window) => Log.Info($"{window} closed");
    public void Music(int row, bool restart) => Log.Info($"Music {row}");

    public Task<bool> Ask(string text, string left, string? right = null)
    {
        Log.Info($"{text} [{left}] [{right}]");
        return Task.FromResult(true);
    }
}
