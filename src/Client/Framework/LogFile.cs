using System.Globalization;

namespace Willowgate;

/// <summary>One log file per run, written by its own thread: errors with their stack traces, and lines from loggers.</summary>
public static class LogFile
{
    const int MaxLinesWhileFailing = 1000;
    const int DaysKept = 2;
    const int RetryDelayMs = 1000;

    /// <summary>Lines that the writer has not taken yet; also the lock.</summary>
    static readonly List<string> s_lines = [];
    static Thread? s_writer;

    /// <summary>Infos and warnings go into the file too, for a launcher that keeps them off the terminal.</summary>
    public static bool KeepsEverything { get; set; }

    static string Folder => Path.Combine(Files.Data, "logs");

    /// <summary>Removes old files and creates this run's file.</summary>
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

    /// <summary>Puts a line into the file; before the start it is dropped. Any thread may call.</summary>
    public static void Write(string line)
    {
        lock (s_lines)
        {
            if (s_writer is null)
                return;
            s_lines.Add(line);
            Monitor.Pulse(s_lines);
        }
    }

    /// <summary>Flushes all queued lines and closes the file.</summary>
    public static void Stop()
    {
        if (s_writer is not { } writer)
            return;
        Log.Written -= Copy;
        lock (s_lines)
        {
            s_writer = null;
            Monitor.Pulse(s_lines);
        }
        writer.Join(TimeSpan.FromSeconds(5));
    }

    static void Copy(LogKind kind, string text, string stack)
    {
        if (KeepsEverything || kind is LogKind.Error or LogKind.Exception)
            Write($"[{DateTime.Now:HH:mm:ss.fff}]-[{kind}]:{text}\n{stack}".TrimEnd());
    }

    /// <summary>Writes all waiting lines in one opening of the file. The first round creates it, also when nothing goes wrong.</summary>
    static void WriteAll(string file)
    {
        List<string> batch = [];
        bool hasComplained = false, isStopping = false;
        while (true)
        {
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(file)!);
                File.AppendAllLines(file, batch);
                batch.Clear();
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                if (!hasComplained)
                    Console.Error.WriteLine($"The log file cannot be written: {e.Message}");
                hasComplained = true;
                batch.RemoveRange(0, Math.Max(batch.Count - MaxLinesWhileFailing, 0));
            }
            if (isStopping)
                return;
            lock (s_lines)
            {
                if (s_lines.Count == 0 && s_writer == Thread.CurrentThread)
                    Monitor.Wait(s_lines, batch.Count > 0 ? RetryDelayMs : Timeout.Infinite);
                isStopping = s_writer != Thread.CurrentThread;
                batch.AddRange(s_lines);
                s_lines.Clear();
            }
        }
    }

    /// <summary>Only files that are named after a day are touched.</summary>
    internal static void DeleteOld(string folder, DateTime today)
    {
        if (!Directory.Exists(folder))
            return;
        foreach (string file in Directory.GetFiles(folder, "*", new EnumerationOptions { IgnoreInaccessible = true }))
        {
            string[] parts = Path.GetFileNameWithoutExtension(file).Split('_');
            if (parts.Length != 2
                || !DateTime.TryParseExact(parts[0], "yyyy-M-d", CultureInfo.InvariantCulture, DateTimeStyles.None, out var day)
                || (today - day).Days <= DaysKept)
                continue;
            Files.Delete(file);
        }
    }
}
