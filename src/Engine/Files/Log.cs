using System.Diagnostics;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;

namespace Engine;

public enum LogKind { Info, Warn, Error, Exception }

/// What happened, for those who look later. Any thread may write.
public static class Log
{
    /// Kind, text, call stack ("" for infos); on the writing thread.
    public static event Action<LogKind, string, string>? Written;

    /// Whether infos are written at all; texts of what is off are not even built.
    public static bool Infos { get; set; } = true;

    public static void Info(string text) { if (Infos) Write(LogKind.Info, text, ""); }
    public static void Info(InfoText text) { if (Infos) Write(LogKind.Info, text.ToString(), ""); }
    public static void Warn(string text) => Write(LogKind.Warn, text, "");
    public static void Error(string text) => Write(LogKind.Error, text, new StackTrace(1, false).ToString());
    public static void Exception(Exception exception) =>
        Write(LogKind.Exception, $"{exception.GetType().Name}: {exception.Message}", exception.ToString());

    static void Write(LogKind kind, string text, string stack) => Written?.Invoke(kind, text, stack);

    /// An interpolated text that is only built when somebody will read it.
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
