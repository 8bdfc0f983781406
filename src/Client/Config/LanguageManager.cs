namespace Willowgate;

public enum LanguageType { Chinese, English, Japanese, Korean }

/// <summary>Localised texts by id.</summary>
[Scripted]
public sealed class LanguageManager : SingleInstance<LanguageManager>
{
    /// <summary>The names of the languages in a selector.</summary>
    static readonly string[] s_names = ["鸡肉", "", "", ""];

    readonly Dictionary<int, string> _texts = [];
    readonly HashSet<int> _missed = [];
    LanguageType _language;

    public static string GetLanguageValue(LanguageType language) => s_names[(int)language];
    public static LanguageType GetLanguageType(string language) => (LanguageType)Math.Max(Array.IndexOf(s_names, language), 0);

    /// <summary>Texts that are shown already stay as they are. There is no fall-back to Chinese.</summary>
    public void SetLanguage(LanguageType type)
    {
        _language = type;
        Load();
    }

    /// <summary>Loads the texts from their table.</summary>
    public void Load()
    {
        _texts.Clear();
        _missed.Clear();
        foreach (var row in LanguageDefManager.data.Values)
            _texts.Add(row.m_languageID, _language switch
            {
                LanguageType.English => row.m_english,
                LanguageType.Japanese => row.m_japanese,
                LanguageType.Korean => row.m_korean,
                _ => row.m_chinese,
            });
    }

    public bool Has(int id) => _texts.GetValueOrDefault(id) is { Length: > 0 };

    /// <summary>The text, or an empty one if there is none. Placeholders are the caller's to fill, and so is "/n".</summary>
    public string GetValueById(int id)
    {
        // A text that nobody has translated is no fault of the caller.
        if (_texts.TryGetValue(id, out string? text) && (text.Length > 0 || _language != LanguageType.Chinese))
            return text;
        if (_missed.Count < Bounded.MostKeys && _missed.Add(id))
            Log.Error($"Text {id} is missing");
        return "";
    }
}
