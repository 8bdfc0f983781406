namespace Willowgate;

/// <summary>Writes a crash report when an unhandled exception ends the program.</summary>
public static class CrashLog
{
    const int LastLines = 60;

    static readonly Queue<string> s_lines = new();

    public static void Start()
    {
        Log.Written += Keep;
        AppDomain.CurrentDomain.UnhandledException += static (_, e) => Write((Exception)e.ExceptionObject);
    }

    static void Keep(LogKind kind, string text, string stack)
    {
        lock (s_lines)
        {
            s_lines.Enqueue($"{kind}: {text}");
            if (s_lines.Count > LastLines)
                s_lines.Dequeue();
        }
    }

    internal static void Write(Exception error)
    {
        string text;
        lock (s_lines)
            text = $"{Define.AppVersion}.{Define.BuildNumber}, {Device.SystemText}, {Device.Graphics}\n"
                + $"{error}\n\n{string.Join('\n', s_lines)}\n";
        Files.Write(Path.Combine(Files.Data, "logs", $"{DateTime.Now:yyyy-MM-dd_HH-mm-ss}.crash.log"),
            System.Text.Encoding.UTF8.GetBytes(text));
    }
}
