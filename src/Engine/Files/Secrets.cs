using System.Security.Cryptography;
using System.Text.Json;

namespace Engine;

/// Passwords and keys, encrypted with a key that only this user may read. Any thread may call.
public static class Secrets
{
    const int KeyLength = 32, NonceLength = 12, TagLength = 16;

    static readonly Lock s_lock = new();
    static Dictionary<string, string>? s_values;
    static byte[]? s_key;
    static bool s_isUnreadable;

    static string FilePath => Path.Combine(Files.Data, "secrets");
    static string KeyPath => Path.Combine(Files.Data, "secrets.key");

    /// The file or its key exists and could not be read. Both are left untouched; changes last for this run only.
    internal static bool IsUnreadable
    {
        get
        {
            lock (s_lock)
            {
                Values();
                return s_isUnreadable;
            }
        }
    }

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

    /// The next access reads the files again.
    internal static void Close()
    {
        lock (s_lock)
            s_values = null;
    }

    static Dictionary<string, string> Values() => s_values ??= Load();

    static Dictionary<string, string> Load()
    {
        bool hasFile = File.Exists(FilePath), hasKey = File.Exists(KeyPath);
        byte[]? encrypted = hasFile ? Files.Read(FilePath) : null;
        s_key = hasKey ? Files.Read(KeyPath) : null;
        s_isUnreadable = hasFile && encrypted is null || hasKey && s_key is null;
        if (s_isUnreadable || !hasFile && s_key is null or { Length: KeyLength })
            return [];
        try
        {
            if (encrypted is not null && s_key is { Length: KeyLength })
                return Decrypt(encrypted, s_key) ?? [];
        }
        catch (Exception e) when (e is CryptographicException or ArgumentException or JsonException)
        {
            // A foreign key or a damaged file: handled like a missing key.
        }
        // Neither is of use without the other, so they are set aside together.
        s_isUnreadable = hasFile && !Files.SetAside(FilePath) || hasKey && !Files.SetAside(KeyPath);
        s_key = null;
        return [];
    }

    static Dictionary<string, string>? Decrypt(byte[] bytes, byte[] key)
    {
        using var cipher = new AesGcm(key, TagLength);
        byte[] text = new byte[Math.Max(bytes.Length - NonceLength - TagLength, 0)];
        cipher.Decrypt(bytes.AsSpan(0, NonceLength), bytes.AsSpan(NonceLength + TagLength), bytes.AsSpan(NonceLength, TagLength), text);
        return JsonSerializer.Deserialize<Dictionary<string, string>>(text);
    }

    static void Write()
    {
        if (s_isUnreadable || (s_key ??= CreateKey()) is not { } key)
            return;
        using var cipher = new AesGcm(key, TagLength);
        byte[] text = JsonSerializer.SerializeToUtf8Bytes(s_values);
        byte[] bytes = new byte[NonceLength + TagLength + text.Length];
        RandomNumberGenerator.Fill(bytes.AsSpan(0, NonceLength));
        cipher.Encrypt(bytes.AsSpan(0, NonceLength), text, bytes.AsSpan(NonceLength + TagLength), bytes.AsSpan(NonceLength, TagLength));
        Files.WriteAsync(FilePath, bytes, secret: true);
    }

    /// Null when it cannot be stored: what it encrypted could never be read again.
    static byte[]? CreateKey()
    {
        byte[] key = RandomNumberGenerator.GetBytes(KeyLength);
        return Files.Write(KeyPath, key, secret: true) ? key : null;
    }
}
