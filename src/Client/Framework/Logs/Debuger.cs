using System.Net.Sockets;
using System.Runtime.CompilerServices;
using System.Text;

namespace Willowgate;

/// <summary>Sends warnings and errors to a developer's log host. Any thread may write; the newest lines are
/// queued while there is no connection.</summary>
public sealed class Debuger
{
    const int MaxQueuedLines = 1000, StopTimeoutMs = 1000;

    /// <summary>Also the lock.</summary>
    readonly Queue<string> _lines = [];
    Thread? _sender;
    bool _follows;

    public static Debuger instance { get; } = new();

    /// <summary>Empty: nothing is sent.</summary>
    public string Host { get; set; } = "";
    public int Port { get; set; } = 9600;

    public static void Log(object message) => Engine.Log.Info($"{message}");

    public void LogWarning(object message, [CallerFilePath] string file = "", [CallerLineNumber] int line = 0) =>
        Add(nameof(LogWarning), message, file, line);
    public void LogError(object message, [CallerFilePath] string file = "", [CallerLineNumber] int line = 0) =>
        Add(nameof(LogError), message, file, line);

    /// <summary>From now on the log host gets what the game logs as a warning or an error.</summary>
    public void Follow()
    {
        Start();
        if (_sender is null || _follows)
            return;
        _follows = true;
        Engine.Log.Written += (kind, text, stack) =>
        {
            if (kind != LogKind.Info)
                Add(kind == LogKind.Warn ? nameof(LogWarning) : nameof(LogError), text, "", 0);
        };
    }

    public void Start()
    {
        lock (_lines)
        {
            if (Host.Length == 0 || _sender is not null)
                return;
            _sender = new(SendAll) { IsBackground = true, Name = "log sender" };
            _sender.Start();
        }
    }

    /// <summary>Sends what is queued and closes the connection.</summary>
    public void Stop()
    {
        Thread? sender;
        lock (_lines)
        {
            (sender, _sender) = (_sender, null);
            Monitor.PulseAll(_lines);
        }
        sender?.Join(StopTimeoutMs);
    }

    void Add(string kind, object message, string file, int line)
    {
        lock (_lines)
        {
            _lines.Enqueue($"[{DateTime.Now},{Path.GetFileNameWithoutExtension(file)},{line},{kind}],{message}");
            if (_lines.Count > MaxQueuedLines)
                _lines.Dequeue();
            Monitor.PulseAll(_lines);
        }
    }

    void SendAll()
    {
        try
        {
            using var client = new TcpClient(Host, Port);
            while (TakeLines() is { Length: > 0 } text)
                client.GetStream().Write(Encoding.ASCII.GetBytes(text));
        }
        catch (Exception e) when (e is SocketException or IOException or ArgumentException)
        {
            Engine.Log.Warn($"The log host {Host} cannot be reached: {e.Message}");
            lock (_lines)
                if (_sender == Thread.CurrentThread)
                    _sender = null;
        }
    }

    /// <summary>Waits for lines; empty once the sender is stopped and all are taken.</summary>
    string TakeLines()
    {
        lock (_lines)
        {
            while (_lines.Count == 0 && _sender == Thread.CurrentThread)
                Monitor.Wait(_lines);
            string text = string.Concat(_lines);
            _lines.Clear();
            return text;
        }
    }
}
