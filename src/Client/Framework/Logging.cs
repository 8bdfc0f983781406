using System.Collections.Concurrent;

namespace Willowgate;

public enum LogLevel { Text, Info, Debug, File, Warning, Assert, Error, Fatal }

/// <summary>A named logger.</summary>
public sealed class Logger
{
    static readonly string[] s_names = ["TEXT", "INFO", "DEBUG", "FILE", "WARN", "ASSERT", "ERROR", "FATAL"];

    internal Logger(string module, string name) => Name = $"{name}::{module}";

    public string Name { get; }

    public void Text(string message) => Log.Info(Line(LogLevel.Text, message));
    public void Info(string message) => Log.Info(Line(LogLevel.Info, message));
    public void Warn(string message) => Log.Warn(Line(LogLevel.Warning, message));
    public void Error(string message) => Log.Error(Line(LogLevel.Error, message));
    public void Fatal(string message) => Log.Error(Line(LogLevel.Fatal, message));

    /// <summary>Also into the file, with the call stack.</summary>
    public void Debug(string message)
    {
        string line = Line(LogLevel.Debug, message);
        LogFile.Write($"{line}\n{Environment.StackTrace}");
        Log.Info(line);
    }

    /// <summary>Also into the file.</summary>
    public void File(string message)
    {
        string line = Line(LogLevel.File, message);
        LogFile.Write(line);
        Log.Info(line);
    }

    public void Assert(bool condition, string message)
    {
        if (!condition)
            Log.Error(Line(LogLevel.Assert, message));
    }

    string Line(LogLevel level, string message) =>
        $"[{Environment.CurrentManagedThreadId}]-[{DateTime.Now:HH:mm:ss.fff}]-[{Name}]-[{s_names[(int)level]}]:{message}";
}

/// <summary>The main logging facade. Any thread may write.</summary>
public static class Logging
{
    static readonly ConcurrentDictionary<(string, string), Logger> s_loggers = new();
    static readonly Logger s_global = Get("global", "default");

    public static Logger Get(string module, string name) => s_loggers.GetOrAdd((module, name), static key => new(key.Item1, key.Item2));
    public static Logger Get<T>(string module = "default") => Get(module, typeof(T).FullName!);

    public static void Text(string message) => s_global.Text(message);
    public static void Info(string message) => s_global.Info(message);
    public static void Debug(string message) => s_global.Debug(message);
    public static void File(string message) => s_global.File(message);
    public static void Warn(string message) => s_global.Warn(message);
    public static void Assert(bool condition, string message) => s_global.Assert(condition, message);
    public static void Error(string message) => s_global.Error(message);
    public static void Fatal(string message) => s_global.Fatal(message);
}
