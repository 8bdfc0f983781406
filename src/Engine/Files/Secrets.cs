using System.Security.Cryptography;
using System.Text.Json;

namespace Engine;

/// Passwords and keys, encrypted with a key that only this user may read. Any thread may call.
public static class Secrets
{
    const int KeyLength = 32, NonceLength = 12, TagLength = 16;

    static readonly Lock s_lock = new();
    static Dictionary<string, string>? s_values;

    static string FilePath => Path.Combine(Files.Data, "secrets");
    static string KeyPath => Path.Combine(Files.Data, "secrets.key");

    /// null if there is none.
    public static string? Get(string name)
    {
        lock (s_lock)
            return Values().GetValueOrDefault(name);
    }

    public static void Set(string name, string text)
    {
        lock (s_lock)
        {
            if (Values().TryGetValue(name, out string? before) && before == text)
                return;
            s_values![name] = text;
            Write();
        }
    }

    public static void Delete(string name)
    {
        lock (s_lock)
            if (Values().Remove(name))
                Write();
    }

    /// Reads anew at the next question.
    internal static void Close()
    {
        lock (s_lock)
            s_values = null;
    }

    static Dictionary<string, string> Values()
    {
        if (s_values is null && File.Exists(FilePath) && Files.Read(FilePath) is { } sealedText)
            try
            {
                s_values = Open(sealedText);
            }
            // A lost or foreign key, or a damaged file.
            catch (Exception e) when (e is CryptographicException or ArgumentException or JsonException)
            {
                Files.SetAside(FilePath);
            }
        return s_values ??= [];
    }

    static Dictionary<string, string>? Open(byte[] bytes)
    {
        using var cipher = new AesGcm(Key(), TagLength);
        byte[] text = new byte[Math.Max(bytes.Length - NonceLength - TagLength, 0)];
        cipher.Decrypt(bytes.AsSpan(0, NonceLength), bytes.AsSpan(NonceLength + TagLength), bytes.AsSpan(NonceLength, TagLength), text);
        return JsonSerializer.Deserialize<Dictionary<string, string>>(text);
    }

    static void Write()
    {
        using var cipher = new AesGcm(Key(), TagLength);
        byte[] text = JsonSerializer.SerializeToUtf8Bytes(s_values);
        byte[] bytes = new byte[NonceLength + TagLength + text.Length];
        RandomNumberGenerator.Fill(bytes.AsSpan(0, NonceLength));
        cipher.Encrypt(bytes.AsSpan(0, NonceLength), text, bytes.AsSpan(NonceLength + TagLength), bytes.AsSpan(NonceLength, TagLength));
        Files.WriteAsync(FilePath, bytes, secret: true);
    }

    static byte[] Key()
    {
        if (File.Exists(KeyPath) && Files.Read(KeyPath) is { Length: KeyLength } key)
            return key;
        key = RandomNumberGenerator.GetBytes(KeyLength);
        Files.Write(KeyPath, key, secret: true);
        return key;
    }
}
