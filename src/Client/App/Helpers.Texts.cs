using System.Globalization;

namespace Willowgate;

/// Texts by their ids.
public partial class Helpers
{
    public static string Language(int id) => LanguageManager.instance.GetValueById(id);

    public string GetLanguageString(int id) => Language(id);

    /// A pair of an id and the text for the time before there is a text table.
    public static string Language(string[] pair) =>
        int.TryParse(pair[0], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int id) ? Language(id) : pair[1];

    /// Shows the text as a floating tip.
    public static void SendMessage(int id) => UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, Language(id));
}
