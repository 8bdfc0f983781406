using System.Diagnostics;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;

namespace Engine;

public enum LogKind { Info, Warn, Error, Exception }

/// <summary>The log. Any thread may write.</summary>
public static class Log
{
    /// <summary>Lines of the last second, and how often each was repeated.</summary>
    static readonly Dictionary<(LogKind Kind, string Text), int> s_recent = [];
    static readonly Timer s_second = new(_ => FlushRepeats());

    /// <summary>Kind, text, call stack ("" for infos and warnings); on any thread. Repeated lines are raised
    /// once a second, with their count.</summary>
    public static event Action<LogKind, string, string>? Written;

    /// <summary>Whether infos are written at all; when off, their text is not built.</summary>
    public static bool Infos { get; set; } = true;

    public static void Info(string text) { if (Infos) Write(LogKind.Info, text, null); }
    public static void Info(InfoText text) { if (Infos) Write(LogKind.Info, text.ToString(), null); }
    public static void Warn(string text) => Write(LogKind.Warn, text, null);
    public static void Error(string text) => Write(LogKind.Error, text, null);
    public static void Exception(Exception exception) =>
        Write(LogKind.Exception, $"{exception.GetType().Name}: {exception.Message}", exception);

    static void Write(LogKind kind, string text, Exception? exception)
    {
        if (Written is not { } written)
            return;
        lock (s_recent)
        {
            if (s_recent.Count == 0)
                s_second.Change(1000, Timeout.Infinite);
            if (!s_recent.TryAdd((kind, text), 0))
            {
                s_recent[(kind, text)]++;
                return;
            }
        }
        written(kind, text, exception?.ToString() ?? (kind == LogKind.Error ? new StackTrace(2, false).ToString() : ""));
    }

    /// <summary>Writes each repeated line once more, with its count.</summary>
    internal static void FlushRepeats()
    {
        KeyValuePair<(LogKind Kind, string Text), int>[] repeats;
        lock (s_recent)
        {
            repeats = [.. s_recent.Where(line => line.Value > 0)];
            s_recent.Clear();
            foreach (var (line, _) in repeats)
                s_recent[line] = 0;
            if (repeats.Length > 0)
                s_second.Change(1000, Timeout.Infinite);
        }
        foreach (var ((kind, text), count) in repeats)
            Written?.Invoke(kind, $"{text} ({count} more)", "");
    }

    /// <summary>Clears the record of repeated lines.</summary>
    internal static void Reset()
    {
        FlushRepeats();
        lock (s_recent)
            s_recent.Clear();
    }

    /// <summary>An interpolated text that is only built while infos are on.</summary>
    [InterpolatedStringHandler]
    public readonly struct InfoText
    {
        readonly StringBuilder? _text;

        public InfoText(int literal, int holes, out bool wanted)
        {
            wanted = Infos;
            _text = wanted ? new(literal + holes * 8) : null;
        }

        public void AppendLiteral(string text) => _text!.Append(text);
        public void AppendFormatted<T>(T value) => _text!.Append(CultureInfo.InvariantCulture, $"{value}");
        public void AppendFormatted<T>(T value, string format) where T : IFormattable =>
            _text!.Append(value.ToString(format, CultureInfo.InvariantCulture));

        public override string ToString() => _text?.ToString() ?? "";
    }
}
