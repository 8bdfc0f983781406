using System.Globalization;
using System.Text.Json;

namespace Engine;

/// Small settings of this machine. No secrets: anybody may read the file. Any thread may call.
public static class Prefs
{
    static readonly Lock s_lock = new();
    static readonly Timer s_soon = new(_ => Save());
    static Dictionary<string, string>? s_values;
    static volatile bool s_changed;
    static bool s_isUnreadable;

    static string Path => System.IO.Path.Combine(Files.Data, "prefs.json");

    /// The file exists and could not be read. It is left untouched; changes last for this run only.
    public static bool IsUnreadable
    {
        get
        {
            lock (s_lock)
            {
                Values();
                return s_isUnreadable;
            }
        }
    }

    /// "" if there is none.
    public static string Text(string key)
    {
        lock (s_lock)
            return Values().GetValueOrDefault(key, "");
    }

    /// 0 if the key is missing or holds a string.
    public static int Int(string key) =>
        int.TryParse(Text(key), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int value) ? value : 0;

    public static bool Has(string key)
    {
        lock (s_lock)
            return Values().ContainsKey(key);
    }

    public static void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string key, string value)
    {
        lock (s_lock)
            if (!Values().TryGetValue(key, out string? before) || before != value)
            {
                s_values![key] = value;
                Changed();
            }
    }

    /// Sets several values atomically.
    public static void Set(IReadOnlyDictionary<string, string> values)
    {
        lock (s_lock)
            foreach (var (key, value) in values)
                Set(key, value);
    }

    public static void Delete(string key)
    {
        lock (s_lock)
            if (Values().Remove(key))
                Changed();
    }

    public static void DeleteAll()
    {
        lock (s_lock)
        {
            Values().Clear();
            Changed();
        }
    }

    /// Writes pending changes now instead of within a second.
    public static void Save()
    {
        Task<bool> write;
        lock (s_lock)
        {
            if (!s_changed || s_isUnreadable)
                return;
            write = Files.WriteAsync(Path, JsonSerializer.SerializeToUtf8Bytes(s_values));
            s_changed = false;
        }
        // Outside of the lock: a slow disk must not block readers.
        if (write.Result)
            return;
        s_changed = true;
        s_soon.Change(30_000, Timeout.Infinite);
    }

    /// Saves; the next access reads the file again.
    internal static void Close()
    {
        Save();
        lock (s_lock)
            (s_values, s_changed) = (null, false);
    }

    static void Changed()
    {
        if (!s_changed)
            s_soon.Change(500, Timeout.Infinite);
        s_changed = true;
    }

    static Dictionary<string, string> Values() => s_values ??= Load();

    static Dictionary<string, string> Load()
    {
        s_isUnreadable = false;
        if (!File.Exists(Path))
            return [];
        if (Files.Read(Path) is not { } bytes)
        {
            s_isUnreadable = true;
            return [];
        }
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(bytes)?.Where(entry => entry.Value is not null).ToDictionary() ?? [];
        }
        catch (JsonException)
        {
            s_isUnreadable = !Files.SetAside(Path);
            return [];
        }
    }
}
