using System.Globalization;
using System.Text.Json;

namespace Engine;

/// <summary>Small settings of this machine. No secrets: anybody may read the file. Any thread may call.</summary>
public static class Prefs
{
    static readonly PlainStore s_store = new();

    /// <summary>The file exists and could not be read. It is left untouched; changes last for this run only.</summary>
    public static bool IsUnreadable => s_store.IsUnreadable;

    public static string[] Keys => s_store.Names;

    /// <summary>"" if there is none.</summary>
    public static string Text(string key) => s_store.Get(key) ?? "";

    /// <summary>0 if the key is missing or holds a string.</summary>
    public static int Int(string key) =>
        int.TryParse(Text(key), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int value) ? value : 0;

    public static bool Has(string key) => s_store.Get(key) is not null;

    public static void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));
    public static void Set(string key, string value) => s_store.Set(key, value);

    /// <summary>Sets several values atomically.</summary>
    public static void Set(IReadOnlyDictionary<string, string> values) => s_store.Set(values);

    public static void Delete(string key) => s_store.Delete(key);
    public static void DeleteAll() => s_store.Delete(s_store.Names);

    /// <summary>Writes pending changes now instead of within a second.</summary>
    public static void Save() => s_store.Save();

    /// <summary>Saves; the next access reads the file again.</summary>
    internal static void Close() => s_store.Close();

    sealed class PlainStore() : ValueStore("prefs.json")
    {
        protected override void OnChanged() => SaveWithin(500);

        protected override Dictionary<string, string>? Decode(byte[] bytes)
        {
            try
            {
                return JsonSerializer.Deserialize<Dictionary<string, string>>(bytes)?.Where(entry => entry.Value is not null).ToDictionary()
                    ?? [];
            }
            catch (JsonException)
            {
                return null;
            }
        }

        protected override byte[] Encode(Dictionary<string, string> values) => JsonSerializer.SerializeToUtf8Bytes(values);
    }
}
