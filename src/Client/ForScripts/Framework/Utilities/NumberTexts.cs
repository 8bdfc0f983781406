using System.Globalization;

namespace Willowgate;

/// <summary>Parses numbers. An empty string is 0; any other non-numeric input throws, including an empty list element.</summary>
[Scripted]
public static class StringExtension
{
    public static bool ToBool(this string? text) => text.ToInt() > 0;
    public static int ToInt(this string? text) => Number<int>(text);
    public static long ToLong(this string? text) => Number<long>(text);
    public static float ToFloat(this string? text) => Number<float>(text);
    public static double ToDouble(this string? text) => Number<double>(text);

    public static string[] GetArray(this string text, char sep) => text.Split(sep);
    public static int[] GetIntArray(this string text, char sep) => Numbers<int>(text, sep);
    public static float[] GetFloatArray(this string text, char sep) => Numbers<float>(text, sep);
    public static double[] GetDoubleArray(this string text, char sep) => Numbers<double>(text, sep);
    public static List<int> GetIntList(this string text, char sep) => [.. text.GetIntArray(sep)];
    public static List<float> GetFloatList(this string text, char sep) => [.. text.GetFloatArray(sep)];
    public static List<double> GetDoubleList(this string text, char sep) => [.. text.GetDoubleArray(sep)];

    static T Number<T>(string? text) where T : INumber<T> =>
        string.IsNullOrEmpty(text) ? T.Zero : T.Parse(text, CultureInfo.InvariantCulture);
    static T[] Numbers<T>(string text, char sep) where T : INumber<T> =>
        [.. text.Split(sep).Select(piece => T.Parse(piece, CultureInfo.InvariantCulture))];
}

/// <summary>Numbers as "101B", "010" and "0xff".</summary>
[Scripted]
public static class DigitExtension
{
    public static string ToString2(this long value) => Digits(value, "", 2) + "B";
    public static string ToString8(this long value) => Digits(value, "0", 8);
    public static string ToString16(this long value) => Digits(value, "0x", 16);
    public static string ToString2(this int value) => ToString2((long)value);
    public static string ToString8(this int value) => ToString8((long)value);
    public static string ToString16(this int value) => ToString16((long)value);

    static string Digits(long value, string prefix, int radix) =>
        value < 0 ? $"-{prefix}{Convert.ToString(unchecked(-value), radix)}" : prefix + Convert.ToString(value, radix);
}
