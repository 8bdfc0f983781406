using System.Runtime.CompilerServices;

namespace Willowgate;

public enum DebugTypeEnum
{
    Start, ResourseLog, PathLog, OtherLog, RunningLog, DownLoadLog, MsgLog, NetWorkLog, Skill, Ranking, Activity, EndlessPurgatory, Task,
    End,
}

/// <summary>Debug messages, held in memory: the newest 120 of each kind. While they are disabled no text is built.</summary>
public static class DebugHelper
{
    const int Kept = 120;

    static readonly Dictionary<DebugTypeEnum, Queue<(DateTime Time, string Text)>> s_notes = [];

    public static bool m_debug = true;
    public static bool m_showInWindow = true;

    internal static bool IsOn => m_debug && m_showInWindow;

    public static void Log(DebugTypeEnum kind, object? what)
    {
        if (IsOn && what?.ToString() is { Length: > 0 } text)
            Add(kind, text);
    }

    public static void Log(DebugTypeEnum kind, NoteText text)
    {
        if (IsOn)
            Add(kind, text.ToString());
    }

    public static void LogError(DebugTypeEnum kind, string text) => Log(kind, text);

    public static void LogWarning(DebugTypeEnum kind, string text)
    {
        if (!m_debug || text.Length == 0)
            return;
        Log(kind, text);
        Engine.Log.Warn($"{kind} log :   {text}");
    }

    /// <summary>The kept notes of a kind, oldest first.</summary>
    public static (DateTime Time, string Text)[] Notes(DebugTypeEnum kind)
    {
        lock (s_notes)
            return s_notes.TryGetValue(kind, out var notes) ? [.. notes] : [];
    }

    static void Add(DebugTypeEnum kind, string text)
    {
        lock (s_notes)
        {
            if (!s_notes.TryGetValue(kind, out var notes))
                s_notes[kind] = notes = new();
            notes.Enqueue((DateTime.Now, text));
            if (notes.Count > Kept)
                notes.Dequeue();
        }
    }

    /// <summary>An interpolated note that is only built while notes are on.</summary>
    [InterpolatedStringHandler]
    public ref struct NoteText
    {
        DefaultInterpolatedStringHandler _text;

        public NoteText(int literal, int holes, out bool wanted)
        {
            wanted = IsOn;
            _text = wanted ? new(literal, holes) : default;
        }

        public void AppendLiteral(string text) => _text.AppendLiteral(text);
        public void AppendFormatted<T>(T value) => _text.AppendFormatted(value);
        public override string ToString() => _text.ToStringAndClear();
    }
}
