using System.Globalization;

namespace Willowgate;

/// <summary>Texts by their ids.</summary>
public partial class Helpers
{
    const int WingGrade = 940656;

    public static string Language(int id) => LanguageManager.instance.GetValueById(id);

    public string GetLanguageString(int id) => Language(id);

    /// <summary>A pair of an id and a fallback, which shows when the table has no such text.</summary>
    public static string Language(string[] pair) =>
        int.TryParse(pair[0], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int id) && LanguageManager.instance.Has(id)
            ? Language(id)
            : pair[1];

    /// <summary>Shows the text as a floating tip.</summary>
    public static void SendMessage(int id) => Tip(Language(id));

    /// <summary>The beginning of a text, at most that long; it never ends inside an emoji.</summary>
    public static string Cut(string text, int longest) => text.Length <= longest ? text
        : text[..(char.IsHighSurrogate(text[longest - 1]) ? longest - 1 : longest)];

    public string LuaStringFormat(string format, int number) => string.Format(CultureInfo.InvariantCulture, format, number);

    /// <summary>With grade and level of a wing or mount.</summary>
    public string LuaStringWingOrMount(string format, int id) =>
        ChibangDefManager.GetDataByID(id) is { } row
            ? string.Format(null, format, string.Format(null, Language(WingGrade), row.m_grade, row.m_level))
            : "";

    static void Tip(string text) => UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, text);
}
