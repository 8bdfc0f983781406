using System.Security.Cryptography;
using System.Text;

namespace Willowgate;

/// <summary>Hashes of strings.</summary>
public partial class Helpers
{
    const int Half = 32;

    public byte[] StringToBytes(string text) => Bytes(text);

    public static string GetMD5(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    /// <summary>One-at-a-time hash over the characters.</summary>
    public static uint GetHash32(string text) => Hash(text);

    /// <summary>Two hashes of up to 32 characters each; a short text has only the lower one.</summary>
    public static ulong GetHash64(string text) =>
        text.Length <= Half
            ? Hash(text)
            : (ulong)Hash(text.AsSpan(0, Half)) << 32 | Hash(text.AsSpan(Half, Math.Min(text.Length - Half, Half)));

    /// <summary>Percent-encodes everything but ASCII letters and digits, with lower-case hex digits.</summary>
    public static string ToUrlEncode(string text)
    {
        var encoded = new StringBuilder();
        foreach (byte letter in Encoding.UTF8.GetBytes(text))
            if (char.IsAsciiLetterOrDigit((char)letter))
                encoded.Append((char)letter);
            else
                encoded.Append(null, $"%{letter:x2}");
        return encoded.ToString();
    }

    static uint Hash(ReadOnlySpan<char> text)
    {
        uint hash = 0;
        foreach (char letter in text)
        {
            hash += letter;
            hash += hash << 10;
            hash ^= hash >> 6;
        }
        hash += hash << 3;
        hash ^= hash >> 11;
        return hash + (hash << 15);
    }

    static byte[] Bytes(string text) => [.. text.Select(letter => (byte)letter)];
}
