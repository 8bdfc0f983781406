namespace Engine;

/// <summary>Named texts in one file of the data folder. Several running copies of the game may use it: a save changes only what this one
/// has changed. Any thread may call.</summary>
abstract class ValueStore(string name)
{
    const int RetryMilliseconds = 5_000;

    readonly Lock _lock = new();

    /// <summary>What is to be saved: a name's new text, or null where it was deleted.</summary>
    readonly Dictionary<string, string?> _changes = [];

    Dictionary<string, string>? _values;
    Timer? _timer;
    Task<bool> _write = Task.FromResult(true);
    bool _isUnreadable, _isUnsaved;

    protected string FilePath => Path.Combine(Files.Data, name);

    /// <summary>The file exists and could not be read. It is left untouched; changes last for this run only.</summary>
    public bool IsUnreadable
    {
        get
        {
            lock (_lock)
            {
                _ = Values;
                return _isUnreadable;
            }
        }
    }

    Dictionary<string, string> Values => _values ??= Load();

    public string[] Names { get { lock (_lock) return [.. Values.Keys]; } }

    public string? Get(string key)
    {
        lock (_lock)
            return Values.GetValueOrDefault(key);
    }

    public void Set(string key, string value)
    {
        lock (_lock)
            if (!Values.TryGetValue(key, out string? before) || before != value)
                Change(key, value);
    }

    /// <summary>Sets several values atomically.</summary>
    public void Set(IReadOnlyDictionary<string, string> values)
    {
        lock (_lock)
            foreach (var (key, value) in values)
                Set(key, value);
    }

    public void Delete(params ReadOnlySpan<string> keys)
    {
        lock (_lock)
            foreach (string key in keys)
                if (Values.ContainsKey(key))
                    Change(key, null);
    }

    /// <summary>The value that any copy of the game has saved; if there is none, a new one is made, and saved at once.</summary>
    public string GetOrAdd(string key, Func<string> make)
    {
        lock (_lock)
        {
            if (Values.TryGetValue(key, out string? known))
                return known;
            string value = make();
            bool isSaved = !_isUnreadable && Files.Exclusive(() =>
            {
                if (Read(out var saved) && saved?.GetValueOrDefault(key) is { } others)
                    value = others;
                return Merge(new Dictionary<string, string?> { [key] = value }, Values);
            });
            if (isSaved)
                Values[key] = value;
            else
                Change(key, value);
            return value;
        }
    }

    /// <summary>Saves the changes after that time; a save that fails is repeated.</summary>
    protected void SaveWithin(int milliseconds)
    {
        lock (_lock)
            if (_changes.Count > 0)
                (_timer ??= new(_ => Save())).Change(milliseconds, Timeout.Infinite);
    }

    /// <summary>Saves now. False when that failed.</summary>
    public bool Save()
    {
        Task<bool> write;
        lock (_lock)
        {
            if (_changes.Count > 0 && !_isUnreadable)
            {
                var changes = new Dictionary<string, string?>(_changes);
                var known = new Dictionary<string, string>(Values);
                _changes.Clear();
                _write = Files.AfterOtherWrites(() => Files.Exclusive(() => Merge(changes, known)) || Keep(changes));
            }
            write = _write;
        }
        // Outside of the lock: a slow disk must not block readers.
        return write.Result;
    }

    /// <summary>Saves; the next access reads the file again.</summary>
    public void Close()
    {
        if (!Save())
            Log.Error($"{name} could not be saved: what this run has changed in it is lost");
        lock (_lock)
        {
            _timer?.Change(Timeout.Infinite, Timeout.Infinite);
            _changes.Clear();
            (_values, _isUnsaved) = (null, false);
        }
    }

    /// <summary>There is something to save now.</summary>
    protected abstract void OnChanged();

    /// <summary>Null when the bytes are damaged.</summary>
    protected abstract Dictionary<string, string>? Decode(byte[] bytes);

    /// <summary>Null when that is impossible now.</summary>
    protected abstract byte[]? Encode(Dictionary<string, string> values);

    protected virtual bool IsSecret => false;

    /// <summary>What else is needed to read the file is there.</summary>
    protected virtual bool IsReadable => true;

    /// <summary>Keeps a damaged file under another name.</summary>
    protected virtual bool SetAside() => Files.SetAside(FilePath);

    void Change(string key, string? value)
    {
        if (value is null)
            Values.Remove(key);
        else
            Values[key] = value;
        // Later changes must not postpone the save of the first one.
        bool isFirst = _changes.Count == 0;
        _changes[key] = value;
        if (isFirst)
            OnChanged();
    }

    /// <summary>The changes of a save that has failed, but for those that were made again since. Always false.</summary>
    bool Keep(Dictionary<string, string?> changes)
    {
        lock (_lock)
        {
            foreach (var (key, value) in changes)
                _changes.TryAdd(key, value);
            if (!_isUnsaved)
                Log.Warn($"{name} cannot be saved at the moment; it is tried again");
            _isUnsaved = true;
            SaveWithin(RetryMilliseconds);
        }
        return false;
    }

    Dictionary<string, string> Load()
    {
        _isUnreadable = !Read(out var values);
        return values ?? [];
    }

    /// <summary>False when a file that is there cannot be read; no values when there is none, or it was damaged and is set aside.</summary>
    bool Read(out Dictionary<string, string>? values)
    {
        values = null;
        if (!File.Exists(FilePath))
            return true;
        if (!IsReadable || Files.Read(FilePath) is not { } bytes)
            return false;
        values = Decode(bytes);
        return values is not null || SetAside();
    }

    /// <summary>Where the file has gone or was damaged, all that is known is written.</summary>
    bool Merge(Dictionary<string, string?> changes, Dictionary<string, string> known)
    {
        if (!Read(out var values))
            return false;
        values ??= known;
        foreach (var (key, value) in changes)
            if (value is null)
                values.Remove(key);
            else
                values[key] = value;
        return Encode(values) is { } bytes && Files.Write(FilePath, bytes, IsSecret);
    }
}
