using System.Globalization;

namespace Willowgate;

/// <summary>Texts of the language table as activities show them.</summary>
public static class ActivityTexts
{
    public const int ID_Activity_Receive = 730009, ID_Activity_NotCanReceive = 730010, ID_SignIn_YetReceive = 70131,
        ID_Social_MailReceive = 80044;

    /// <summary>With its values filled in and "/n" as a line break. Id 0 is the empty text.</summary>
    public static string Of(int id, params object[] values) => Lines(values.Length == 0 ? Raw(id) : Format(Raw(id), values));

    public static string Raw(int id) => id == 0 ? "" : Helpers.Language(id);

    public static string Lines(string text) => text.Replace("/n", "\n", StringComparison.Ordinal);

    /// <summary>A text with a placeholder that has no value stays as it is.</summary>
    public static string Format(string text, params object[] values)
    {
        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, values);
        }
        catch (FormatException e)
        {
            DebugHelper.Log(DebugTypeEnum.Activity, $"活动时间格式配置出错：{e.Message}");
            return text;
        }
    }

    /// <summary>The numbers of a cell, between "," and ";" alike. One that is broken throws, which drops the activity.</summary>
    public static int[] Numbers(string cell) => Array.ConvertAll(
        cell.Split([',', ';'], StringSplitOptions.RemoveEmptyEntries), static part => int.Parse(part, CultureInfo.InvariantCulture));
}
