using System.Globalization;

namespace Willowgate.PracticeServer;

public enum Kind { Request, Reply, Http, Error }

/// <summary>One log entry. `Id` is the message's, `Text` the HTTP path or the error.</summary>
public readonly record struct Entry(double Time, Kind Kind, int Id, string Text)
{
    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{Time,8:F3} {Kind} {(Id == 0 ? "" : $"{Id} {(GameCode)Id} ")}{Text}");
}

/// <summary>The log of requests, replies and errors. Any thread may read it.</summary>
public sealed class Record
{
    const int Capacity = 50_000;

    readonly Queue<Entry> _entries = [];
    readonly Dictionary<int, int> _ids = [];
    readonly Dictionary<string, int> _paths = [];
    readonly List<string> _errors = [];

    /// <summary>The newest entries, oldest first.</summary>
    public Entry[] Entries { get { lock (_entries) return [.. _entries]; } }

    /// <summary>Protocol violations of a client, unanswered requests and exceptions of features. A correct run has none.</summary>
    public string[] Errors { get { lock (_entries) return [.. _errors]; } }

    /// <summary>How often this message was received or sent since the start.</summary>
    public int Count(int id) { lock (_entries) return _ids.GetValueOrDefault(id); }

    /// <summary>How often this path was asked for since the start.</summary>
    public int Count(string path) { lock (_entries) return _paths.GetValueOrDefault(path); }

    internal void Add(Entry entry)
    {
        lock (_entries)
        {
            _entries.Enqueue(entry);
            if (_entries.Count > Capacity)
                _entries.Dequeue();
            if (entry.Kind == Kind.Error)
                _errors.Add(entry.ToString());
            else if (entry.Kind == Kind.Http)
                _paths[entry.Text] = _paths.GetValueOrDefault(entry.Text) + 1;
            else
                _ids[entry.Id] = _ids.GetValueOrDefault(entry.Id) + 1;
        }
    }
}
