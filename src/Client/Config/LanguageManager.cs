namespace Willowgate;

/// What the player reads, by id.
public sealed class LanguageManager : SingleInstance<LanguageManager>
{
    readonly Dictionary<int, string> _texts = [];
    readonly HashSet<int> _missed = [];

    /// Takes the texts over from their table.
    public void Load()
    {
        _texts.Clear();
        _missed.Clear();
        foreach (var row in LanguageDefManager.data.Values)
            _texts.Add(row.m_languageID, row.m_chinese);
    }

    public bool Has(int id) => _texts.GetValueOrDefault(id) is { Length: > 0 };

    /// The text, or an empty one if there is none. Placeholders are the caller's to fill, and so is "/n".
    public string GetValueById(int id)
    {
        if (_texts.TryGetValue(id, out string? text) && text.Length > 0)
            return text;
        if (_missed.Add(id))
            Log.Error($"Text {id} is missing");
        return "";
    }
}
