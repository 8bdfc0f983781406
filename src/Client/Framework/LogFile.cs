using System.Collections.Concurrent;
using System.Globalization;

namespace Willowgate;

/// One file a start, written by a thread of its own: errors with their stacks, and what loggers put there.
public static class LogFile
{
    const int MostWaiting = 1000;
    const int DaysKept = 2;

    /// What the last line makes of itself.
    const string End = "\n";

    static readonly BlockingCollection<string> s_lines = [];
    static Thread? s_writer;

    static string Folder => Path.Combine(Files.Data, "logs");

    /// Removes old files and begins the one of this start.
    public static void Start()
    {
        if (s_writer is not null)
            return;
        string file = Path.Combine(Folder, $"{DateTime.Now:yyyy-MM-dd_HH-mm-ss}.log");
        DeleteOld(Folder, DateTime.Today);
        Log.Written += Copy;
        s_writer = new Thread(() => WriteAll(file)) { IsBackground = true, Name = "log file" };
        s_writer.Start();
    }

    /// Puts a line into the file; before the start it is dropped. Any thread may call.
    public static void Write(string line)
    {
        if (s_writer is null)
            return;
        // A disk that takes nothing must not fill the memory: the newest lines count.
        while (s_lines.Count >= MostWaiting && s_lines.TryTake(out _)) { }
        s_lines.Add(line);
    }

    /// Ends the file; returns when all that was written has reached it.
    public static void Stop()
    {
        if (s_writer is null)
            return;
        Log.Written -= Copy;
        s_lines.Add("");
        s_writer.Join(1000);
        s_writer = null;
    }

    static void Copy(LogKind kind, string text, string stack)
    {
        if (kind is LogKind.Error or LogKind.Exception)
            Write($"[{DateTime.Now:HH:mm:ss.fff}]-[{kind}]:{text}\n{stack}");
    }

    static void WriteAll(string file)
    {
        bool complained = false;
        // The file stands from the start on, also when nothing goes wrong. An empty line is the last one.
        string text = "";
        do
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(file)!);
                File.AppendAllText(file, text);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                if (!complained)
                    Console.Error.WriteLine($"The log file cannot be written: {e.Message}");
                complained = true;
            }
        while ((text = s_lines.Take() + "\n") != End);
    }

    /// Only files that are named after a day are touched.
    internal static void DeleteOld(string folder, DateTime today)
    {
        if (!Directory.Exists(folder))
            return;
        foreach (string file in Directory.GetFiles(folder))
        {
            string[] parts = Path.GetFileNameWithoutExtension(file).Split('_');
            if (parts.Length != 2 || !DateTime.TryParseExact(parts[0], "yyyy-M-d", CultureInfo.InvariantCulture, DateTimeStyles.None, out var day)
                || (today - day).Days <= DaysKept)
                continue;
            try
            {
                File.Delete(file);
            }
            catch (IOException e)
            {
                Log.Warn($"{Path.GetFileName(file)} cannot be deleted: {e.Message}");
            }
        }
    }
}
