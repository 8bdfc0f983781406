using System.Security.Cryptography;
using System.Text.Json;

namespace Engine;

/// <summary>Passwords and keys, encrypted with a key that only this user may read. Any thread may call.</summary>
public static class Secrets
{
    static readonly EncryptedStore s_store = new();

    /// <summary>The file or its key exists and could not be read. Both are left untouched; changes last for this run only.</summary>
    internal static bool IsUnreadable => s_store.IsUnreadable;

    /// <summary>null if there is none.</summary>
    public static string? Get(string name) => s_store.Get(name);

    /// <summary>One that any running copy of the game has saved, else a new one.</summary>
    public static string GetOrAdd(string name, Func<string> make) => s_store.GetOrAdd(name, make);

    public static void Set(string name, string text) => s_store.Set(name, text);
    public static void Delete(string name) => s_store.Delete(name);

    /// <summary>Saves; the next access reads the files again.</summary>
    internal static void Close() => s_store.Close();

    sealed class EncryptedStore() : ValueStore("secrets")
    {
        const int KeyLength = 32, NonceLength = 12, TagLength = 16;

        static string KeyPath => Path.Combine(Files.Data, "secrets.key");

        protected override bool IsSecret => true;
        protected override bool IsReadable => !File.Exists(KeyPath) || Files.Read(KeyPath) is not null;

        protected override void OnChanged() => SaveWithin(0);

        /// <summary>Neither file is of use without the other.</summary>
        protected override bool SetAside() => base.SetAside() & (!File.Exists(KeyPath) || Files.SetAside(KeyPath));

        protected override Dictionary<string, string>? Decode(byte[] bytes)
        {
            try
            {
                if (Files.Read(KeyPath) is not { Length: KeyLength } key)
                    return null;
                using var cipher = new AesGcm(key, TagLength);
                byte[] text = new byte[Math.Max(bytes.Length - NonceLength - TagLength, 0)];
                cipher.Decrypt(bytes.AsSpan(0, NonceLength), bytes.AsSpan(NonceLength + TagLength), bytes.AsSpan(NonceLength, TagLength),
                    text);
                return JsonSerializer.Deserialize<Dictionary<string, string>>(text) ?? [];
            }
            catch (Exception e) when (e is CryptographicException or ArgumentException or JsonException)
            {
                // A foreign key or a damaged file: handled like a missing key.
                return null;
            }
        }

        /// <summary>The key that is there is taken, never replaced: another copy of the game may have encrypted with it already.</summary>
        protected override byte[]? Encode(Dictionary<string, string> values)
        {
            if (!IsReadable || (ExistingKey() ?? CreateKey()) is not { } key)
                return null;
            using var cipher = new AesGcm(key, TagLength);
            byte[] text = JsonSerializer.SerializeToUtf8Bytes(values);
            byte[] bytes = new byte[NonceLength + TagLength + text.Length];
            RandomNumberGenerator.Fill(bytes.AsSpan(0, NonceLength));
            cipher.Encrypt(bytes.AsSpan(0, NonceLength), text, bytes.AsSpan(NonceLength + TagLength), bytes.AsSpan(NonceLength, TagLength));
            return bytes;
        }

        static byte[]? ExistingKey()
        {
            if (!File.Exists(KeyPath))
                return null;
            if (Files.Read(KeyPath) is { Length: KeyLength } key)
                return key;
            Files.SetAside(KeyPath);
            return null;
        }

        /// <summary>Null when it cannot be stored: what it encrypted could never be read again.</summary>
        static byte[]? CreateKey()
        {
            byte[] key = RandomNumberGenerator.GetBytes(KeyLength);
            return Files.Write(KeyPath, key, secret: true) ? key : null;
        }
    }
}
