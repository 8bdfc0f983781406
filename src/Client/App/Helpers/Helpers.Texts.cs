using System.Globalization;

namespace Willowgate;

/// Texts by their ids.
public partial class Helpers
{
    const int WingGrade = 940656;

    public static string Language(int id) => LanguageManager.instance.GetValueById(id);

    public string GetLanguageString(int id) => Language(id);

    /// A pair of an id and a fallback, which shows when the table has no such text.
    public static string Language(string[] pair) =>
        int.TryParse(pair[0], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int id) && LanguageManager.instance.Has(id)
            ? Language(id)
            : pair[1];

    /// Shows the text as a floating tip.
    public static void SendMessage(int id) => Tip(Language(id));

    /// The beginning of a text, at most that long; it never ends inside an emoji.
    public static string Cut(string text, int longest) => text.Length <= longest ? text
        : text[..(char.IsHighSurrogate(text[longest - 1]) ? longest - 1 : longest)];

    public string LuaStringFormat(string format, int number) => string.Format(CultureInfo.InvariantCulture, format, number);

    /// With grade and level of a wing or mount.
    public string LuaStringWingOrMount(string format, int id) =>
        ChibangDefManager.GetDataByID(id) is { } row
            ? string.Format(null, format, string.Format(null, Language(WingGrade), row.m_grade, row.m_level))
            : "";

    static void Tip(string text) => UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, text);
}
