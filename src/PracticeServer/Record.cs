using System.Globalization;

namespace Willowgate.PracticeServer;

public enum Kind { Request, Reply, Http, Error }

/// One thing that happened. `Id` is the message's, `Text` the HTTP path or the error.
public readonly record struct Entry(double Time, Kind Kind, int Id, string Text)
{
    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{Time,8:F3} {Kind} {(Id == 0 ? "" : $"{Id} {(GameCode)Id} ")}{Text}");
}

/// All that the server was asked and what it said. Any thread may read it.
public sealed class Record
{
    const int Most = 50_000;

    readonly Queue<Entry> _entries = [];
    readonly Dictionary<int, int> _ids = [];
    readonly Dictionary<string, int> _paths = [];
    readonly List<string> _errors = [];

    /// The newest entries, oldest first.
    public Entry[] Entries { get { lock (_entries) return [.. _entries]; } }

    /// What a visitor or a feature did wrong. A sound run has none.
    public string[] Errors { get { lock (_entries) return [.. _errors]; } }

    /// How often this message came or went since the start.
    public int Count(int id) { lock (_entries) return _ids.GetValueOrDefault(id); }

    /// How often this path was asked for since the start.
    public int Count(string path) { lock (_entries) return _paths.GetValueOrDefault(path); }

    internal void Add(Entry entry)
    {
        lock (_entries)
        {
            _entries.Enqueue(entry);
            if (_entries.Count > Most)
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
