namespace Willowgate;

/// <summary>Log lines with a title. Any thread may write; errors count as warnings.</summary>
public static partial class Viviri
{
    public static bool LogOpen { get; set; } = true;

    public static void Log(string? message) => Log("debug", message);
    public static void LogTip(string? message) => Log("tip", message);
    public static void LogWarning(string? message) => LogWarning("debug", message);
    public static void LogError(string? message) => LogWarning("error", message);

    public static void Log(string title, string? message)
    {
        if (TitledLine(title, message) is { } line)
            Engine.Log.Info(line);
    }

    public static void LogWarning(string title, string? message)
    {
        if (TitledLine(title, message) is { } line)
            Engine.Log.Warn(line);
    }

    public static void LogTip(string title, string? message) => Log(title, message);
    public static void LogError(string title, string? message) => LogWarning(title, message);

    static string? TitledLine(string title, string? message) =>
        LogOpen && message is not null ? $"[{title.ToUpperInvariant()}] {message}" : null;
}
