namespace Willowgate.Tests.Apps;

/// <summary>Records what start-up and game states ask of windows, and answers questions.</summary>
sealed class RecordingStage : IStage
{
    public List<string> Done { get; } = [];

    /// <summary>Answers to the next questions; then the right button is pressed.</summary>
    public Queue<bool> Answers { get; } = [];

    /// <summary>Raised for each question before it is answered.</summary>
    public Action<string>? Asked { get; set; }

    public string Questions => string.Join(' ', Done.Where(step => step.StartsWith('?')));

    public void CloseWindows(bool delete) => Done.Add(delete ? "remove" : "close");
    public void Open(string window) => Done.Add(window);
    public void Close(string window) => Done.Add($"-{window}");
    public void Music(int row, bool restart) => Done.Add($"music {row}{(restart ? " anew" : "")}");

    public Task<bool> Ask(string text, string left, string? right = null)
    {
        Done.Add($"?{text}");
        Asked?.Invoke(text);
        return Task.FromResult(!Answers.TryDequeue(out bool answer) || answer);
    }
}
