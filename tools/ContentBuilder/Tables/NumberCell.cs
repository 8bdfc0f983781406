using System.Globalization;

namespace Willowgate.ContentBuilder.Tables;

/// <summary>The text of a number column as a number; empty is 0.</summary>
static class NumberCell
{
    public static bool Fits(ColumnType type, string text) => text.Length == 0 || type switch
    {
        ColumnType.I32 => TryI32(text, out _),
        ColumnType.I16 => TryI32(text, out int value) && value == (short)value,
        _ => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out _),
    };

    public static int I32(string text) => TryI32(text, out int value) ? value : 0;

    public static float F32(string text) => text.Length == 0 ? 0 : float.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>`crc:Name` is the checksum of a name, under which functions have their rows.</summary>
    static bool TryI32(string text, out int value)
    {
        const string checksum = "crc:";
        value = text.StartsWith(checksum, StringComparison.Ordinal) ? (int)Crc32.GetCrc32(text[checksum.Length..]) : 0;
        return value != 0 || int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out value);
    }
}
